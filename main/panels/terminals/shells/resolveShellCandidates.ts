import type { Environment } from "../../../work/login-shell/index.ts"
import { resolveTerminalShell } from "./resolveTerminalShell.ts"
import { shellExecutableName } from "./shellExecutableName.ts"

/** The first of these shells that is there, if need be in another of the known places. */
export async function resolveShellCandidates(
  names: readonly string[],
  knownPaths: readonly string[],
  platform: NodeJS.Platform = process.platform,
  env: Environment = process.env
): Promise<string | undefined> {
  for (const name of names) {
    const namesakes = knownPaths.filter(
      (path) => shellExecutableName(path) === shellExecutableName(name)
    )
    for (const shell of [name, ...namesakes]) {
      const resolution = await resolveTerminalShell(shell, { env, platform })
      if (resolution.type === "found") return resolution.path
    }
  }
  return undefined
}
