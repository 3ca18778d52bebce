/*
 * Mounts a page with an empty route table and the given providers.
 */
import type { Provider, Type } from '@angular/core';
import { provideRouter } from '@angular/router';
import { mount } from '../../query/query.fixture';

export const open = (page: Type<unknown>, ...providers: Provider[]) => mount(page, {}, [provideRouter([]), providers]);
