import { Effect } from "effect"
import { BotRpcs } from "#shared/desktop/bots/rpc.ts"
import { Settings } from "../base/settings/index.ts"
import { readInstallation } from "./readInstallation.ts"

export const botRpcs = BotRpcs.toLayer(
  Effect.map(Settings, (settings) => ({
    "bots.readInstallation": () => Effect.promise(() => readInstallation(settings))
  }))
)
