import type { ModuleSessions } from "../local/retirement/deleteLocalSessions.ts"

/** What stands beside sessions and follows them: terminals, files, git. */
export interface SessionModules extends ModuleSessions {
  /** Settles once they all work in the new folder. */
  cwdChanged(sessionId: string, cwd: string): Promise<void>
}
