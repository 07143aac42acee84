import { toPathsOnly } from "#shared/helpers/redaction/index.ts"
import { describeFields } from "./describeFields.ts"

export type LogLevel = "debug" | "info" | "warn" | "error"

/** Named things that belong to a line, or what caused it. */
export type LogFields = Readonly<Record<string, unknown>> | Error

export interface LogLine {
  readonly time: Date
  readonly level: LogLevel
  readonly module: string
  readonly message: string
  /** Fields as JSON, or empty. */
  readonly fields: string
}

export type LogSink = (line: LogLine) => void

export type Logger = Readonly<Record<LogLevel, (message: string, fields?: LogFields) => void>>

const sinks = new Set<LogSink>()
/** What was said before the first sink came. */
const early: LogLine[] = []

/** One logger for each module. Logging never fails its caller. */
export function getLogger(module: string): Logger {
  const at =
    (level: LogLevel) =>
    (message: string, fields?: LogFields): void => {
      const line = {
        time: new Date(),
        level,
        module,
        message: toPathsOnly(message),
        fields: toPathsOnly(describeFields(fields))
      }
      if (sinks.size === 0) early.push(line)
      else for (const sink of sinks) sink(line)
    }
  return { debug: at("debug"), info: at("info"), warn: at("warn"), error: at("error") }
}

/** Sends all lines to the sink, those from before it first. Gives the function that ends it. */
export function addLogSink(sink: LogSink): () => void {
  for (const line of early.splice(0)) sink(line)
  sinks.add(sink)
  return () => sinks.delete(sink)
}
