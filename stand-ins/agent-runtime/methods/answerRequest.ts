/*
 * Looks up the handler for a method by its name and calls it with the parameters, the runtime and
 * the channel. The groups of handlers are merged once, when the module loads, and the answer may
 * be a promise.
 */
import type { AppServerMethod } from "#shared/desktop/agent-runtime/methods.ts"
import type { Channel } from "../connection/Channel.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import { catalogueHandlers } from "./catalogue.ts"
import { connectionHandlers } from "./connection.ts"
import { gitHandlers } from "./git.ts"
import type { Handler, HandlersOf } from "./Handlers.ts"
import { projectHandlers } from "./projects.ts"
import { sessionHandlers } from "./sessions.ts"
import { settingsHandlers } from "./settings.ts"
import { sideWorkHandlers } from "./sideWork.ts"
import { pluginHandlers, skillHandlers } from "./skills.ts"
import { storageHandlers } from "./storage.ts"
import { queueHandlers, turnHandlers } from "./turns.ts"

/**
 * The type demands an entry for every method, so one without a handler doesn't compile. Should two
 * groups hold the same name, the later spread wins.
 */
const handlers: HandlersOf<Record<AppServerMethod, unknown>> = {
  ...connectionHandlers,
  ...catalogueHandlers,
  ...sessionHandlers,
  ...turnHandlers,
  ...queueHandlers,
  ...sideWorkHandlers,
  ...skillHandlers,
  ...pluginHandlers,
  ...projectHandlers,
  ...gitHandlers,
  ...settingsHandlers,
  ...storageHandlers
}

/** The parameters have been read with the method's own schema. */
export const answerRequest = (
  runtime: Runtime,
  method: AppServerMethod,
  params: unknown,
  channel: Channel
): unknown => (handlers[method] as Handler<AppServerMethod>)(params as never, runtime, channel)
