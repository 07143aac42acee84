import { randomUUID } from "node:crypto"
import type { Installation } from "#shared/desktop/bots/rpc.ts"
import { readComputerName } from "../base/app/index.ts"
import type { SettingsStore } from "../base/settings/index.ts"

const KEY = "installationId"

export async function readInstallation(
  settings: Pick<SettingsStore, "getSetting" | "setSetting">
): Promise<Installation> {
  const machine = (await readComputerName()) ?? "Computer"
  const known = settings.getSetting(KEY)
  if (typeof known === "string") return { clientId: known, machine }
  const clientId = randomUUID()
  settings.setSetting(KEY, clientId)
  return { clientId, machine }
}
