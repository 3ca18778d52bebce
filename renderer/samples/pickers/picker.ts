/** A form asks its pickers before it saves: what one still fetches, or what is only typed in it, would be missing. */
export abstract class Picker {
  isFetching(): boolean {
    return false;
  }

  /** The picker then says so, and takes the focus. */
  refusesUnusedText(): boolean {
    return false;
  }
}
