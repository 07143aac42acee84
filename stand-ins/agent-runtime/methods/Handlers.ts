import type { AppServerMethod, ParamsOf, ResultOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { Channel } from "../connection/Channel.ts"
import type { Runtime } from "../sessions/Runtime.ts"

/** The answer to a method, at once or later. */
export type Handler<Method extends AppServerMethod> = (
  params: ParamsOf<Method>,
  runtime: Runtime,
  channel: Channel
) => ResultOf<Method> | Promise<ResultOf<Method>>

/** The answers to a group of methods, named like `turnMethods`. */
export type HandlersOf<Group> = {
  readonly [Method in keyof Group & AppServerMethod]: Handler<Method>
}
