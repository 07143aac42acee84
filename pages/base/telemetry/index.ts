export { captureException, captureMessage, type ExceptionDetails } from "./capture.ts"
export { splitErrorMessage } from "./describeError.ts"
export { isRefusedTelemetryUpload } from "./isRefusedTelemetryUpload.ts"
export { logFailure } from "./logFailure.ts"
export { recordCounter, recordGauge, recordTiming, type GaugeDetails } from "./record.ts"
export { installTelemetrySink, type TelemetryReport, type TelemetrySink } from "./sink.ts"
export { createPerfMarksSink } from "./sinks/createPerfMarksSink.ts"
export {
  createSentrySink,
  isRetrospectiveTiming,
  type ReporterSpan,
  type SentrySdk
} from "./sinks/createSentrySink.ts"
export type { RecordSink, SinkItem } from "./sinks/RecordSink.ts"
export { track } from "./track.ts"
export { usePaintMark } from "./usePaintMark.ts"
