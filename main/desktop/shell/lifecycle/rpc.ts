/*
 * Answers a sampling request with the app's processes and a time taken before they are listed.
 */
import { Effect } from "effect"
import type { App } from "#desktop-shell"
import { DeveloperToolsRpcs } from "#shared/desktop/developer-tools/rpc.ts"
import { describeAppProcesses } from "./describeAppProcesses.ts"

/**
 * No page names are passed, so renderers are labelled by name or type.
 */
export const developerToolsRpcs = (app: Pick<App, "listProcesses">) =>
  DeveloperToolsRpcs.toLayer({
    "developerTools.sampleProcesses": () =>
      Effect.promise(async () => ({
        at: Date.now(),
        processes: describeAppProcesses(await app.listProcesses())
      }))
  })
