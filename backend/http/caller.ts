/** Who sent a request, as the door found it. Owners and authors come from here, never from a body. */
export interface Caller {
  /** What the records of this person name as their owner. */
  id: number;
  publicId: string;
  login: string;
  displayName: string;
}
