import { z } from "zod"
import { toShareableCode } from "../../base/telemetry/index.ts"

const COMPUTER_ACCESS_FAILURES = [
  "bridge_open",
  "bridge_dropped",
  "files_layer_exited",
  "files_layer_start_failed",
  "files_layer_unresponsive",
  "page_action"
] as const

const COMPUTER_ACCESS_ERROR_TYPES = [
  // How the way to the workspace failed.
  "closed_before_ready",
  "dns",
  "files_layer_failed",
  "http_status",
  "offline",
  "other",
  "refused",
  "reset",
  "timeout",
  "tls",
  "unauthorized",
  // Why a session ended.
  "chat_mismatch",
  "final_close_code",
  "pod_ended",
  "pod_silent",
  "reconnect_grace_expired",
  "reconnect_refused",
  // How the files layer ended.
  "fork_failed",
  "uncaught_exception",
  "unhandled_rejection"
] as const

const COMPUTER_ACCESS_PAGE_ACTIONS = [
  "clear_answers",
  "keep_new_chat_folders",
  "pick_folder",
  "refile_prompt",
  "remove_folder",
  "request_access",
  "undo_change_set"
] as const

const OS_VERSION_PATTERN = /^[\w.+-]{1,64}$/
const MAX_DURATION_MS = 7 * 24 * 3_600_000

const countSchema = z.int().min(0).max(1_000_000)
/** The name or code of an error, and no text that could tell of people's files. */
const shareableCodeSchema = z.string().refine((code) => code === toShareableCode(code))

/** All that may be told of a failure between the assistant and this computer. */
const debugEventSchema = z.strictObject({
  failure: z.enum(COMPUTER_ACCESS_FAILURES),
  error_type: z.enum(COMPUTER_ACCESS_ERROR_TYPES).optional(),
  error_code: shareableCodeSchema.optional(),
  request_id: z.uuid().optional(),
  chat_id: z.uuid().optional(),
  os_version: z.string().regex(OS_VERSION_PATTERN).optional(),
  http_status: z.int().min(100).max(599).optional(),
  /** Of a WebSocket. */
  close_code: z.int().min(1000).max(4999).optional(),
  attempt_count: countSchema.optional(),
  duration_ms: z.int().min(0).max(MAX_DURATION_MS).optional(),
  is_via_proxy: z.boolean().optional(),
  /** With or without a sign, as the system has it. */
  exit_code: z
    .int()
    .min(-(2 ** 31))
    .max(2 ** 32 - 1)
    .optional(),
  pending_call_count: countSchema.optional(),
  unanswered_ping_count: countSchema.optional(),
  action: z.enum(COMPUTER_ACCESS_PAGE_ACTIONS).optional()
})

/** The event without what may not be told, or null when nothing is left to say. */
export function keepFittingProperties(
  properties: Readonly<Record<string, unknown>>
): z.infer<typeof debugEventSchema> | null {
  const { shape } = debugEventSchema
  const fitting = Object.entries(properties).filter(
    ([name, value]) =>
      Object.hasOwn(shape, name) && shape[name as keyof typeof shape].safeParse(value).success
  )
  return debugEventSchema.safeParse(Object.fromEntries(fitting)).data ?? null
}
