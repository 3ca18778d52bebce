// The rules of the genes lists and variants lists that users keep.

export const LIST_NAME = /^[a-zA-Z0-9_-]+$/;

export function listNameFromTitle(title: string): string {
  return title.toLowerCase().replace(/[^a-z0-9_-]/gu, '_');
}
