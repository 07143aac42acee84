import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { getDesktopAPI } from "../../base/desktop-api/index.ts"
import { captureMessage } from "../../base/telemetry/index.ts"

/** The renderer may need a process that has to start first. */
export const CANVA_PREVIEW_LOAD_TIMEOUT_MS = 15_000

/** Tells of a renderer that did not come. */
export function reportRendererLoadTimeout(canvasUrl: string, details: TelemetryFields): void {
  // The names of the app's own sites are secret: whoever knows one gets answers there.
  const isOwn = getDesktopAPI()?.canvasRendererUrls?.includes(canvasUrl)
  captureMessage("Canvas preview renderer did not load", {
    level: "warning",
    fingerprint: ["canvas-preview-renderer-load-timeout"],
    tags: { canvasOrigin: isOwn ? "app" : new URL(canvasUrl).origin },
    extra: { ...details, timeoutMs: CANVA_PREVIEW_LOAD_TIMEOUT_MS }
  })
}
