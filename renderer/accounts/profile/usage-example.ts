/** A command to paste into a shell, where a valid address such as "a&id&@b.org" must not run anything. */
export function usageExample(email: string, apiAddress: string): string {
  const credentials = `${email}:YOUR_API_KEY`;
  const user = /^[\w.+@-]*$/.test(email) ? credentials : `'${credentials.replaceAll("'", String.raw`'\''`)}'`;
  return [
    `curl -X 'GET' -u ${user}`,
    `'${apiAddress}/api-public/v1/variant?chr=6&pos=160585140&ref=T&alt=G&genome=hg38'`,
    `-H 'Accept: application/json'`,
  ].join(' \\\n');
}
