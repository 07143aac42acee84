import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { captureMessage } from "../../base/telemetry/index.ts"

/** The renderer may need a process that has to start first. */
export const CANVA_PREVIEW_LOAD_TIMEOUT_MS = 15_000

/** Tells of a renderer that did not come. Only its origin: addresses of sites can be secret. */
export function reportRendererLoadTimeout(canvasUrl: string, details: TelemetryFields): void {
  captureMessage("Canvas preview renderer did not load", {
    level: "warning",
    fingerprint: ["canvas-preview-renderer-load-timeout"],
    tags: { canvasOrigin: new URL(canvasUrl).origin },
    extra: { ...details, timeoutMs: CANVA_PREVIEW_LOAD_TIMEOUT_MS }
  })
}
