/*
 * Hands what is logged through Effect to the "runtime" logger, so it is stamped, redacted and sent
 * to the same sinks as other lines.
 */
import { Cause, Layer, Logger, Predicate, References } from "effect"
import { getLogger, type LogFields, type LogLevel } from "./logger.ts"

const { debug, info, warn, error } = getLogger("runtime")
const writers: Partial<Record<string, (message: string, fields?: LogFields) => void>> = {
  Trace: debug,
  Debug: debug,
  Info: info,
  Warn: warn,
  Error: error,
  Fatal: error
}

/** Sends what effects log, and what the runtime itself has to say, to the app's own log. */
export const effectLogger: Layer.Layer<never> = Layer.merge(
  Logger.layer([
    Logger.make(({ message, logLevel, cause }) => {
      // Effect.log("Lost", { id: 1 }) arrives as an array: text first, fields second.
      const [text, fields] = Array.isArray(message) ? (message as unknown[]) : [message]
      // A level without a writer is passed over.
      writers[logLevel]?.(String(text), {
        ...(Predicate.isObject(fields) ? fields : {}),
        ...(cause.reasons.length > 0 ? { cause: Cause.pretty(cause) } : {})
      })
    })
  ]),
  Layer.succeed(References.MinimumLogLevel, "Debug" satisfies Capitalize<LogLevel>)
)
