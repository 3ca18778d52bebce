/** For `addTag` of a select: without it, what is typed arrives as an object. */
export const typedTag = (text: string) => text.trim();
