import { TerminalError } from "#shared/desktop/modules/index.ts"
import { resolveDefaultShell, type Environment } from "../../../work/login-shell/index.ts"
import { resolveShellCandidates } from "./resolveShellCandidates.ts"
import { resolveTerminalShell } from "./resolveTerminalShell.ts"

/** The account may name a shell that is gone, and the search path may lack the usual places. */
const FALLBACKS = {
  posix: { names: ["bash", "sh"], paths: ["/bin/zsh", "/bin/bash", "/bin/sh"] },
  win32: { names: ["pwsh", "cmd"], paths: ["C:\\Windows\\System32\\cmd.exe"] }
}

/** The path of the shell that was chosen, or else of the user's own. */
export async function chooseShell(chosen: string, environment: Environment): Promise<string> {
  const { platform } = process
  const surroundings = { env: environment, platform }
  if (chosen.trim() !== "") {
    const resolution = await resolveTerminalShell(chosen, surroundings)
    if (resolution.type === "found") return resolution.path
    throw new TerminalError({ code: "shell_unavailable", problem: resolution.problem })
  }
  const { names, paths } = platform === "win32" ? FALLBACKS.win32 : FALLBACKS.posix
  const usual = [resolveDefaultShell(), ...names]
  const shell = await resolveShellCandidates(usual, paths, platform, environment)
  if (shell === undefined) {
    throw new TerminalError({ code: "shell_unavailable", problem: "not-found" })
  }
  return shell
}
