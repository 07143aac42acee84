/*
 * Builds the function that brings up a runtime for one account: it makes the account's home, puts
 * together the environment, opens a connection pool and wraps that in a backend. The account's key
 * names its home, its attachments folder and the owner of its sessions, so those stay apart
 * between accounts. Tool calls travel the other way, from the pool to the app's executor, with the
 * caller's session id translated by the backend. The caller gets a way to kill the pool before the
 * start is awaited, and the backend only once it has a live catalogue.
 */
import { randomUUID } from "node:crypto"
import { mkdir } from "node:fs/promises"
import { join } from "node:path"
import type { App } from "#desktop-shell"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { ClientToolPermissionRequest } from "#shared/desktop/agent-runtime/appRequests.ts"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { localFileUrl } from "../../../desktop/local-files/index.ts"
import { accountKey } from "../../../service/account/index.ts"
import type { LoginShell } from "../../../work/login-shell/index.ts"
import {
  AppServerConnectionPool,
  type AccountCredentials,
  type AppServerStartOptions,
  type ClientToolExecutor,
  type RuntimeCommand
} from "../../agent-runtime/index.ts"
import { AttachmentStore } from "../attachments/AttachmentStore.ts"
import { createAttachmentResolver } from "../attachments/createAttachmentResolver.ts"
import { BotSessions } from "../local/bots/BotSessions.ts"
import { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"
import type { CodeHostOptions } from "./CodeHost.ts"
import { CreatedSessions } from "./CreatedSessions.ts"
import { accountHomes } from "./ownWork.ts"

/** What the agent may do in the app. Conversations are named as pages know them. */
export interface ClientTools {
  readonly definitions: NonNullable<AppServerStartOptions["clientTools"]>
  readonly executor: Required<ClientToolExecutor>
}

export interface BackendStarterOptions {
  readonly app: Pick<App, "name" | "paths" | "session" | "version">
  readonly settings: Pick<SettingsStore, "getSetting" | "setSetting">
  readonly command: RuntimeCommand
  /** What the runtime and its commands begin with. */
  readonly environment: LoginShell["Service"]["environment"]
  readonly platformCredentials: AccountCredentials
  readonly clientTools: ClientTools
  readonly systemDefaultProjectId: () => Promise<string | null>
  /** Whether the runtime may tell its makers of its work. */
  readonly isMonitoringAllowed: () => Promise<boolean>
  readonly onStarted: (backend: RunningAppServerCodeBackend, attachments: AttachmentStore) => void
}

/** Starts the runtime for an account. Each has its sessions, settings, skills and files to itself. */
export function makeBackendStarter({
  app,
  settings,
  command,
  environment,
  platformCredentials,
  clientTools: { definitions, executor },
  systemDefaultProjectId,
  isMonitoringAllowed,
  onStarted
}: BackendStarterOptions): CodeHostOptions["startBackend"] {
  // Made once for the starter, so a later start, also for another account, has the same instance
  // id.
  const clientInstance = randomUUID()
  return async (account, onSpawning) => {
    const key = accountKey(account)
    const home = accountHome(app.paths.userData, account)
    // Only the owner of the folder may enter it. A home that exists already is no error and keeps
    // the mode it has.
    await mkdir(home, { recursive: true, mode: 0o700 })
    platformCredentials.confirmAccount()
    // The app's own two variables come last, so they win over variables of the same name from the
    // login shell.
    const env = {
      ...(await environment()),
      OSKA_AGENT_HOME: home,
      OSKA_AGENT_MONITORING: (await isMonitoringAllowed()) ? "on" : "off"
    }
    const pool = new AppServerConnectionPool({
      command: { ...command, env },
      clientInfo: { name: app.name, version: app.version },
      clientInstance,
      account: key,
      sessionSpawn: true,
      mcpServerApps: true,
      todoPlan: true,
      watchSessionStates: true,
      multiplex: true,
      platformCredentials,
      clientTools: definitions,
      clientToolExecutor: {
        // Both ways into the executor rename the caller first, so the executor meets a
        // conversation under one id, whether it is asked to run a tool or to permit it.
        callTool: (call, signal) => executor.callTool(named(call), signal),
        resolvePermission: (request) => executor.resolvePermission(named(request))
      }
    })
    // Uses `backend`, which is declared further down. That works because nothing is awaited
    // between making the pool and making the backend, so a call that arrives later finds it set.
    // An await put in between could let a call come too early, and it would throw.
    const named = <Call extends ClientToolPermissionRequest>({ caller, ...call }: Call) => ({
      ...call,
      caller: { rootSessionId: backend.codeSessionId(caller.rootSessionId) }
    })
    // Handed over before `start` is awaited, so whoever asked for the runtime can end its process
    // even while it is still coming up.
    onSpawning(() => pool.killSync())
    const attachments = new AttachmentStore(join(app.paths.userData, "code-attachments", key))
    const backend = new RunningAppServerCodeBackend(pool, {
      owner: async () => key,
      systemDefaultProjectId,
      // A random name gives each call a new folder, so two sessions without a project don't write
      // over each other's files.
      async makeScratchFolder() {
        const folder = join(home, "scratch", randomUUID())
        await mkdir(folder, { recursive: true })
        return folder
      },
      attachments: createAttachmentResolver(attachments, (path) =>
        localFileUrl(app.session, path, "attachment")
      ),
      createdSessions: new CreatedSessions(settings),
      botSessions: new BotSessions(settings)
    })
    await backend.start()
    // A start that leaves no live catalogue counts as no runtime: the backend is closed, the
    // caller gets null and `onStarted` isn't called.
    if (!pool.liveCatalogue()) {
      await backend.close()
      return null
    }
    // Runs before the promise resolves, so what it sets up is there when the caller gets the
    // backend.
    onStarted(backend, attachments)
    return backend
  }
}

/** The runtime's home for an account, and whatever else of its coding stays on this machine. */
export const accountHome = (userData: string, account: AccountIdentity): string =>
  join(accountHomes(userData), accountKey(account))
