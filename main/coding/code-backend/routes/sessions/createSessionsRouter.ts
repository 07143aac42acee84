/*
 * Joins five groups of session routes into one object. They share the same `SessionSources`, so a
 * location remembered by one group spares the others a lookup. The groups are spread in order, so
 * a route name present in two of them would be answered by the later one.
 */
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeImplementation } from "../../contract/implementCodeContract.ts"
import type { LocalAnswers } from "../LocalAnswers.ts"
import type { SessionModules } from "../SessionModules.ts"
import type { SessionSources } from "../sessionSources.ts"
import { createSessionChangeRoutes } from "./changeRoutes.ts"
import { createSessionListRoutes } from "./listRoutes.ts"
import { createSessionResultRoutes } from "./resultRoutes.ts"
import { createSessionTurnRoutes } from "./turnRoutes.ts"
import { createSessionWorkRoutes } from "./workRoutes.ts"

/** Each session lives here or in the cloud, and pages need not know where. */
export const createSessionsRouter = (
  sources: SessionSources,
  localAnswers: LocalAnswers,
  {
    modules,
    isPluginDevicePermissionsDisabled
  }: {
    readonly modules: SessionModules
    /**
     * Handed on without being called, so building the router reads no setting.
     */
    readonly isPluginDevicePermissionsDisabled: () => Promise<boolean>
  }
): CodeImplementation<CodeContract["sessions"]> => ({
  ...createSessionListRoutes(sources, localAnswers),
  ...createSessionChangeRoutes(sources, modules),
  ...createSessionTurnRoutes(sources),
  ...createSessionWorkRoutes(sources, isPluginDevicePermissionsDisabled),
  ...createSessionResultRoutes(sources)
})
