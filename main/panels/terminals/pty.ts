import type { IPty } from "@lydell/node-pty"
import { createRequire } from "node:module"
import type { Environment } from "../../work/login-shell/index.ts"

/** A shell in a terminal of its own. */
export type Pty = Pick<
  IPty,
  "pid" | "cols" | "rows" | "write" | "resize" | "pause" | "resume" | "kill" | "onData" | "onExit"
>

export interface PtyStart {
  readonly shell: string
  readonly args: readonly string[]
  readonly cwd: string
  readonly env: Environment
  readonly cols: number
  readonly rows: number
}

export type OpenPty = (start: PtyStart) => Promise<Pty>

export const openPty: OpenPty = async ({ shell, args, ...options }) => {
  // Most starts of the app open no terminal.
  const { spawn } = await import("@lydell/node-pty")
  return spawn(shell, [...args], { name: "xterm-256color", ...options })
}

/** For the log: faults of terminals often belong to one version. */
export function resolveNodePtyVersion(): string {
  try {
    const { version } = createRequire(import.meta.url)("@lydell/node-pty/package.json") as {
      readonly version?: unknown
    }
    return typeof version === "string" ? version : "unknown"
  } catch {
    return "unknown"
  }
}
