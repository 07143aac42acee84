/*
 * Describes the browser panel to both sides of the app: its scopes, RPC group, panel, command,
 * settings and one destructive action. The engine choices come from the list in searchEngines.ts,
 * so an engine added there also becomes a setting here and needs a text under its "search_engine_"
 * key.
 */
import { Effect, Schema } from "effect"
import { defineOskaModule } from "../OskaModule.ts"
import { BrowserRpc } from "./BrowserRpc.ts"
import { searchEngines } from "./searchEngines.ts"

/** Each with a title of its own in the settings. */
const SearchEngineChoice = Schema.Union(
  (["ask", ...searchEngines] as const).map((engine) =>
    Schema.Literal(engine).annotate({ title: `search_engine_${engine}` })
  )
)

/**
 * The decoding default makes an empty record valid, as OskaModule demands: {} decodes to {
 * searchEngine: "ask" }.
 */
export const BrowserSettingsSchema = Schema.Struct({
  searchEngine: SearchEngineChoice.annotate({ title: "search_engine_title" }).pipe(
    Schema.withDecodingDefaultKey(Effect.succeed("ask" as const))
  )
}).annotate({ title: "settings_title" })

/**
 * Passing through defineOskaModule checks the record yet keeps its exact type, from which
 * ModuleSettings infers the settings.
 */
export const browserModule = defineOskaModule({
  id: "browser",
  scopes: ["session", "work"],
  rpc: BrowserRpc,
  panels: {
    browser: {
      title: "panel_title",
      location: "right",
      allowMultiple: true,
      openCommandId: "openBrowser"
    }
  },
  commands: {
    open: {
      title: "command_open_title",
      description: "command_open_description",
      input: Schema.Struct({ url: Schema.URLFromString })
    }
  },
  settings: BrowserSettingsSchema,
  settingActions: {
    clearData: {
      title: "clear_data",
      description: "clear_description",
      confirmationTitle: "clear_confirm_title",
      confirmationDescription: "clear_confirm_message",
      successMessage: "clear_success",
      failureMessage: "clear_failed",
      destructive: true
    }
  }
})
