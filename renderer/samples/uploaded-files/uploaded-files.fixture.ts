/*
 * Builds managed-file records for tests and puts files into the page's file input, so that a test
 * needs no real file dialog.
 */
import type { ManagedFile } from '#shared/managed-file';
import { first } from '../../screen.fixture';

export const FILES = '/api-x/v1/managed-files';

export function managedFile(name: string, others: Partial<ManagedFile> = {}): ManagedFile {
  const uploadedAt = '2025-03-05T12:00:00Z';
  return { id: `id-${name}`, originalFilename: name, fileType: 'BED_TARGET', sizeBytes: 500, uploadedAt, ...others };
}

export const MEMBER_OF_LAB = { id: 2, login: 'ana', organizationsTyped: [{ id: 7, publicId: 'lab', name: 'Lab' }] };

export function chooseFiles(...files: File[]): void {
  // The native `files` refuses a plain array, so an own property shadows it; `configurable` lets a
  // second call define it again.
  const chooser = Object.defineProperty(first('input[type=file]'), 'files', { value: files, configurable: true });
  chooser.dispatchEvent(new Event('change'));
}
