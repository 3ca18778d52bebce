/** Why a sample is not taken into a trio or the like, whose making would look as if its data were in it. */
export const noFileText = (name: string) => `"${name}" has no file yet. Send it first, then try again.`;
