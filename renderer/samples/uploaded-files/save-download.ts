import { inject } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { FileExporter } from '../../frame/runtime/file-exporter';

/** Gives a function that fetches a file and offers it to the user under a name. */
export function injectSaveDownload(): (content: Observable<Blob>, name: string) => Promise<boolean> {
  const exporter = inject(FileExporter);
  return async (content, name) => {
    const extension = /\.(\w+)$/.exec(name)?.[1];
    const filters = extension ? [{ name: `${extension.toUpperCase()} file`, extensions: [extension] }] : [];
    return exporter.saveBlob(await firstValueFrom(content), name, filters);
  };
}
