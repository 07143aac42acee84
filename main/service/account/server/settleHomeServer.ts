import { Effect } from "effect"
import type { Secrets } from "#desktop-shell"
import { readManagedServer } from "../managed-preferences/managedServer.ts"
import { SessionStore, type KeptValues } from "../sign-in/session/SessionStore.ts"
import { readChosenServer } from "./chosenServer.ts"
import { findHomeServer, type HomeServer } from "./homeServer.ts"
import { runtimeConfig, type ServerSettings } from "./RuntimeConfig.ts"

export interface HomeServerOptions {
  /** Of the app's data. */
  readonly folder: string
  readonly settings: ServerSettings & KeptValues
  readonly secrets: Secrets
  readonly isDevInstance: boolean
}

/** Decides which server this run belongs to, before anything asks it. */
export async function settleHomeServer({
  folder,
  settings,
  secrets,
  isDevInstance
}: HomeServerOptions): Promise<HomeServer> {
  const home = findHomeServer({
    managed: await Effect.runPromise(readManagedServer),
    environment: process.env["OSKA_SERVICE_URL"] || null,
    chosen: readChosenServer(folder)
  })
  const session = new SessionStore(settings, secrets)
  // Two instances that renew the same tokens are a theft for their issuer, which ends the session.
  if (isDevInstance) session.clearOidcPersistence()
  runtimeConfig.start(home.config, settings, () => session.clear())
  return home
}
