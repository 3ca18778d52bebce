// The package ships no types. These are the calls we make.
declare module 'x11' {
  // Returning true marks an error as handled; otherwise the library also emits it as `error` on
  // the client.
  type Callback<Value> = (error: Error | null, value: Value) => boolean | void;

  export interface Client {
    InternAtom(onlyIfExists: boolean, name: string, callback: Callback<number>): void;
    QueryTree(window: number, callback: Callback<{ children: number[] }>): void;
    /**
     * With `remove` 0 the property stays, and `type` 0 accepts any type. `offset` and `length`
     * count units of four bytes, so a length of 4096 reads at most 16384 bytes.
     */
    GetProperty(
      remove: 0,
      window: number,
      name: number,
      type: 0,
      offset: number,
      length: number,
      callback: Callback<{ data: Buffer }>,
    ): void;
    /**
     * Mode 0 replaces the old value.
     */
    ChangeProperty(mode: 0, window: number, name: number, type: number, format: 32, data: number[]): void;
    MapWindow(window: number): void;
    UnmapWindow(window: number): void;
    SendEvent(destination: number, propagate: boolean, eventMask: number, event: Buffer): void;
    on(event: 'error', listener: (error: Error) => void): void;
  }

  const x11: {
    createClient(callback: Callback<{ client: Client; screen: { root: number }[] }>): Client;
    eventMask: Record<'SubstructureRedirect' | 'SubstructureNotify', number>;
  };
  export default x11;
}
