/*
 * Mounts the paging bar with several sets of inputs, presses both arrows and compares the label
 * and the requested pages.
 */
import { expect, it } from 'vitest';
import { emitted, mount } from '../../query/query.fixture';
import { press, textOf } from '../../screen.fixture';
import { DataframePagination } from './dataframe-pagination';

// Offset 200 with size 100 is the third page, so the arrows ask for 2 and 4.
it.each([
  [{ offset: 0, pageSize: 100, shown: 100, totalSize: 2345 }, 'Showing 1 to 100 of 2345 Variants.', [2]],
  [{ offset: 200, pageSize: 100, shown: 100 }, 'Showing 201 to 300', [2, 4]],
  [{ offset: 300, pageSize: 100, shown: 0 }, 'Showing 301 to 300', [3]],
  [{}, 'Showing 1 to 0', [2]],
])('pages from %j', (inputs, label, expected) => {
  const pages = emitted(mount(DataframePagination, inputs).shown.goToPage);
  press('«');
  press('»');
  expect([textOf('[role=status]'), pages]).toEqual([[label], expected]);
});
