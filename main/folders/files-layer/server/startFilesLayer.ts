import type { Transport } from "@modelcontextprotocol/server"
import { serveStdio } from "@modelcontextprotocol/server/stdio"
import {
  createFolderSession,
  type FolderSession,
  type SessionInputs
} from "../calls/FolderSession.ts"
import { createFilesLayerServer } from "./createFilesLayerServer.ts"

/** Often enough that nobody takes a slow call for a dead one. */
const DEFAULT_PROGRESS_INTERVAL_MS = 5000

export interface FilesLayerInputs extends SessionInputs {
  readonly transport: Transport
  readonly progressIntervalMs?: number
}

export interface FilesLayer extends Pick<
  FolderSession,
  "setAuthorizedFolders" | "setApprovedProtectedFiles" | "setReadRules"
> {
  readonly close: () => Promise<void>
}

/** Opens a session on the shared folders, and serves its tools. */
export async function startFilesLayer({
  transport,
  progressIntervalMs = DEFAULT_PROGRESS_INTERVAL_MS,
  ...inputs
}: FilesLayerInputs): Promise<FilesLayer> {
  const session = await createFolderSession(inputs)
  const serving = serveStdio(createFilesLayerServer({ session, progressIntervalMs }), {
    transport,
    // Both ends are ours, and speak the same MCP.
    legacy: "reject"
  })
  return {
    setAuthorizedFolders: session.setAuthorizedFolders,
    setApprovedProtectedFiles: session.setApprovedProtectedFiles,
    setReadRules: session.setReadRules,
    async close() {
      try {
        await serving.close()
      } finally {
        await session.close()
      }
    }
  }
}
