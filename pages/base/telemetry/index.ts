export { captureException, captureMessage, type ExceptionDetails } from "./capture.ts"
export { isRefusedTelemetryUpload } from "./isRefusedTelemetryUpload.ts"
export { installTelemetrySink, type TelemetrySink } from "./sink.ts"
export { track } from "./track.ts"
