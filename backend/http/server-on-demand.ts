import { isRecord } from '#shared/json';
import { listen, type RunningServer, type ServerPlan } from './server.ts';

/** Starts listening when it is first asked for, at the plan's port or the next free one. */
export function serverOnDemand(plan: ServerPlan) {
  let starting: Promise<RunningServer> | undefined;
  return {
    async open(): Promise<RunningServer> {
      try {
        return await (starting ??= listenOnFreePort(plan));
      } catch (error) {
        starting = undefined;
        throw error;
      }
    },
    async close(): Promise<void> {
      await (await starting)?.close();
    },
  };
}

async function listenOnFreePort(plan: ServerPlan): Promise<RunningServer> {
  try {
    return await listen(plan);
  } catch (error) {
    if (!isRecord(error) || error['code'] !== 'EADDRINUSE') throw error;
    return listenOnFreePort({ ...plan, port: plan.port + 1 });
  }
}
