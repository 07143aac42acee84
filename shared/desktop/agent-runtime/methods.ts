/*
 * Merges the method tables of each area into one object keyed by method name, and derives the call
 * types from it. A name that stood in two tables would silently keep the later one's schemas.
 */
import type { z } from "zod"
import { catalogueMethods } from "./catalogue.ts"
import { sessionMethods } from "./changes.ts"
import { connectionMethods } from "./connection.ts"
import { gitMethods, projectMethods } from "./projects.ts"
import { settingsMethods } from "./settings.ts"
import { sideWorkMethods } from "./sideWork.ts"
import { pluginMethods, skillMethods } from "./skills.ts"
import { storageMethods } from "./storage.ts"
import { queueMethods, turnMethods } from "./turns.ts"

/** All that the app asks of the runtime. */
export const appServerMethods = {
  ...connectionMethods,
  ...catalogueMethods,
  ...sessionMethods,
  ...turnMethods,
  ...queueMethods,
  ...sideWorkMethods,
  ...skillMethods,
  ...pluginMethods,
  ...projectMethods,
  ...gitMethods,
  ...settingsMethods,
  ...storageMethods
}

type Methods = typeof appServerMethods
export type AppServerMethod = keyof Methods
/**
 * `ParamsOf<"session/pin">` is `{ sessionId: string; pinned: boolean }`.
 */
export type ParamsOf<Method extends AppServerMethod> = z.infer<Methods[Method]["params"]>
/**
 * For a method whose result is `ack` this is `unknown`.
 */
export type ResultOf<Method extends AppServerMethod> = z.infer<Methods[Method]["result"]>
