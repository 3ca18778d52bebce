/*
 * Wraps Electron's renderer-side messaging in typed helpers: a request awaits one answer, a send
 * expects none, and a listener is handed the payload without Electron's event object.
 */
import { ipcRenderer } from 'electron';
import type {
  Answer,
  HostMessages,
  PageMessage,
  RequestChannel,
  RequestPayload,
  RequestResult,
} from '#shared/desktop-channels';

export async function request<Channel extends RequestChannel>(
  channel: Channel,
  ...payload: RequestPayload<Channel>
): Promise<RequestResult<Channel>> {
  const answer: Answer<RequestResult<Channel>> = await ipcRenderer.invoke(channel, ...payload);
  // A refusal arrives as an ordinary answer and becomes a rejection only here.
  if (!answer.ok) throw new Error(answer.message);
  return answer.value;
}

export function send(message: PageMessage): void {
  ipcRenderer.send(message);
}

export function listen<Channel extends keyof HostMessages>(
  channel: Channel,
  listener: (payload: HostMessages[Channel]) => void,
): void {
  ipcRenderer.on(channel, (_event, payload: HostMessages[Channel]) => listener(payload));
}
