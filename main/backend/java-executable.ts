/*
 * Finds the Java executable by trying candidate homes in order, the first existing file winning,
 * and falls back to the bare name for the search path.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';

export function resolveJavaExecutable(
  resourcesPath: string,
  env: NodeJS.ProcessEnv,
  { platform, arch }: Pick<NodeJS.Process, 'platform' | 'arch'> = process,
): string {
  const name = platform === 'win32' ? 'java.exe' : 'java';
  const javaHome = env.MIREVO_JAVA_HOME || env.JAVA_HOME;
  // For darwin on arm64: darwin-aarch64, darwin-arm64, then darwin, each followed by its own
  // Contents/Home.
  const shippedHomes = [`${platform}-${arch === 'arm64' ? 'aarch64' : arch}`, `${platform}-${arch}`, platform]
    .map((key) => join(resourcesPath, 'runtime', key))
    .flatMap((runtime) => [runtime, join(runtime, 'Contents', 'Home')]);
  const homes = javaHome ? [javaHome, ...shippedHomes] : shippedHomes;
  return homes.map((home) => join(home, 'bin', name)).find((path) => existsSync(path)) ?? name;
}
