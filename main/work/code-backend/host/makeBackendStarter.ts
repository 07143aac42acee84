/*
 * Turns an account into a running backend with its own folders. The account is hashed into a key,
 * which names the runtime's home and the attachment folder and also identifies the account to the
 * connection pool and the backend. The pool is made first, then the attachment store and the
 * backend around them. Only a backend whose pool has a live catalogue after the start is reported
 * through onStarted and returned.
 */
import { createHash, randomUUID } from "node:crypto"
import { mkdir } from "node:fs/promises"
import { join } from "node:path"
import type { App } from "#desktop-shell"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { localFileUrl } from "../../../desktop/local-files/index.ts"
import type { SettingsStore } from "../../../desktop/shell/index.ts"
import { runtimeConfig } from "../../../service/account/index.ts"
import {
  AppServerConnectionPool,
  type AccountCredentials,
  type RuntimeCommand
} from "../../agent-runtime/index.ts"
import { AttachmentStore } from "../attachments/AttachmentStore.ts"
import { createAttachmentResolver } from "../attachments/createAttachmentResolver.ts"
import { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"
import type { CodeHostOptions } from "./CodeHost.ts"
import { TakenSpares } from "./TakenSpares.ts"

export interface BackendStarterOptions {
  readonly app: Pick<App, "name" | "paths" | "session" | "version">
  readonly settings: Pick<SettingsStore, "getSetting" | "setSetting">
  readonly command: RuntimeCommand
  readonly platformCredentials: AccountCredentials
  readonly systemDefaultProjectId: () => Promise<string | null>
  readonly onStarted: (backend: RunningAppServerCodeBackend, attachments: AttachmentStore) => void
}

/** Starts the runtime for an account. Each has its sessions, settings, skills and files to itself. */
export function makeBackendStarter({
  app,
  settings,
  command,
  platformCredentials,
  systemDefaultProjectId,
  onStarted
}: BackendStarterOptions): CodeHostOptions["startBackend"] {
  // Made once per starter, so each pool that it creates, for whichever account, carries the same
  // instance id.
  const clientInstance = randomUUID()
  return async (account, onSpawning) => {
    const key = accountKey(account)
    const home = join(app.paths.userData, "agents", key)
    // Only the owner may enter a newly made folder, on systems with such modes. A folder that is
    // already there is no error.
    await mkdir(home, { recursive: true, mode: 0o700 })
    platformCredentials.confirmAccount()
    // The runtime inherits the app's environment. Its home comes last in the object, so that an
    // inherited OSKA_AGENT_HOME can't lead to another account's folder.
    const pool = new AppServerConnectionPool({
      command: { ...command, env: { ...process.env, OSKA_AGENT_HOME: home } },
      clientInfo: { name: app.name, version: app.version },
      clientInstance,
      account: key,
      sessionSpawn: true,
      mcpServerApps: true,
      todoPlan: true,
      watchSessionStates: true,
      multiplex: true,
      platformCredentials
    })
    // Handed over before the start is awaited, so the host can end the processes at once even
    // while the start is under way.
    onSpawning(() => pool.killSync())
    const attachments = new AttachmentStore(join(app.paths.userData, "code-attachments", key))
    const backend = new RunningAppServerCodeBackend(pool, {
      owner: async () => key,
      systemDefaultProjectId,
      async makeScratchFolder() {
        const folder = join(home, "scratch", randomUUID())
        await mkdir(folder, { recursive: true })
        return folder
      },
      attachments: createAttachmentResolver(attachments, (path) => localFileUrl(app.session, path)),
      takenSpares: new TakenSpares(settings)
    })
    await backend.start()
    // A start can finish without a live catalogue. The backend is then closed here, since the
    // caller gets null and has nothing to close.
    if (!pool.liveCatalogue()) {
      await backend.close()
      return null
    }
    onStarted(backend, attachments)
    return backend
  }
}

/** Names a folder, and tells nobody who it is. Another service has other people of the same id. */
function accountKey({ organizationId, userId }: AccountIdentity): string {
  // The workspace is left out, so all workspaces of one user in one organization share a key. JSON
  // keeps the fields apart: "a" and "bc" give another text than "ab" and "c". Of the 64 hex digits
  // the first 32 are kept, which is 128 bits.
  const { origin } = new URL(runtimeConfig.resolved.wendleURL)
  const account = JSON.stringify([origin, organizationId, userId])
  return createHash("sha256").update(account).digest("hex").slice(0, 32)
}
