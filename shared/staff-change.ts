/** Letter case counts, so that a corrected spelling is saved too. */
export function staffChange(before: string[], after: string[]): { add: string[]; remove: string[] } {
  return {
    add: after.filter((email) => email && !before.includes(email)),
    remove: before.filter((email) => !after.includes(email)),
  };
}
