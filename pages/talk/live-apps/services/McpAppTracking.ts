/*
 * Reports a view's beginnings and ends, and its app's tool calls and messages, as telemetry events
 * that share the properties given to the constructor. Two flags gate the lifecycle, so a repeated
 * beginning or end is dropped, while a view may begin again after its end. The request wrappers
 * keep the signature of the function they wrap and hand its result or error on unchanged.
 */
import type { McpUiDisplayMode } from "@modelcontextprotocol/ext-apps/app-bridge"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { track as trackEvent } from "../../../base/telemetry/index.ts"
import type { McpAppRequests } from "../../../parts/live-app-host/index.ts"
import { classifyToolError } from "./McpAppHostError.ts"

/** Tells of one view's life, and of what its app does: each beginning has one end. */
export class McpAppTracking {
  readonly #properties: TelemetryFields
  readonly #track: typeof trackEvent
  #isInitialized = false
  #isEndTracked = false
  #startedAt: number | null = null
  #displayMode: McpUiDisplayMode | null = null

  constructor(properties: TelemetryFields, track = trackEvent) {
    this.#properties = properties
    this.#track = track
  }

  initialized(displayMode: McpUiDisplayMode): void {
    if (this.#isInitialized) return
    // The mode outlives an end, so null here means the very first beginning; a later one is told
    // as a display mode change.
    const previous = this.#displayMode
    this.#isInitialized = true
    this.#isEndTracked = false
    this.#startedAt = performance.now()
    this.#displayMode = displayMode
    this.#tell(TrackingEventName.MCP_APP_VIEW_INITIALIZED, {
      display_mode: displayMode,
      reason: previous === null ? "initial_load" : "display_mode_change",
      previous_display_mode: previous
    })
  }

  /** An app can fail before it has begun. */
  ended(reason: string): void {
    // Before the first beginning only "error" passes, with a duration of 0. After an end, nothing
    // more passes until the view begins again.
    if (this.#isEndTracked || (this.#startedAt === null && reason !== "error")) return
    this.#isEndTracked = true
    this.#isInitialized = false
    const duration = this.#startedAt === null ? 0 : performance.now() - this.#startedAt
    this.#tell(TrackingEventName.MCP_APP_VIEW_ENDED, {
      reason,
      session_duration_ms: Math.round(duration)
    })
  }

  readonly callTool =
    (callTool: McpAppRequests["callTool"]): McpAppRequests["callTool"] =>
    async (params) => {
      const startedAt = performance.now()
      const tool = { tool_name: params.name }
      // A function, so that the time is taken when the call settles and not when it starts.
      const latency = () => ({ latency_ms: Math.round(performance.now() - startedAt) })
      this.#tell(TrackingEventName.MCP_APP_TOOL_CALLED, tool)
      try {
        const result = await callTool(params)
        this.#tell(TrackingEventName.MCP_APP_TOOL_SUCCEEDED, { ...tool, ...latency() })
        return result
      } catch (error) {
        this.#tell(TrackingEventName.MCP_APP_TOOL_FAILED, {
          ...tool,
          error_type: classifyToolError(error),
          ...latency()
        })
        throw error
      }
    }

  readonly sendMessage =
    (sendMessage: McpAppRequests["sendMessage"]): McpAppRequests["sendMessage"] =>
    (params) => {
      const imageCount = params.content.filter(({ type }) => type === "image").length
      // Told before sending, so a message that then fails is counted too. A text with two images
      // gives has_text true and image_count 2.
      this.#tell(TrackingEventName.MCP_APP_MESSAGE_SENT, {
        has_text: params.content.some(({ type }) => type === "text"),
        has_images: imageCount > 0,
        image_count: imageCount
      })
      return sendMessage(params)
    }

  #tell(name: TrackingEventName, properties: TelemetryFields): void {
    // An event's own properties win over shared ones of the same name.
    this.#track(name, { ...this.#properties, ...properties })
  }
}
