/** What is known of a download while it runs. All sizes are in bytes. */
export interface DownloadSignals {
  readonly plan?: { readonly fullBytes: number; readonly downloadBytes: number }
  readonly fallbackReason?: string
  readonly missingPreviousUpdate: boolean
  readonly lastProgressTotal?: number
}

export type DownloadClassification =
  | {
      readonly mode: "differential" | "full_no_cache"
      readonly downloadedBytes: number
      readonly fullSizeBytes: number
    }
  | { readonly mode: "cached" }
  | {
      readonly mode: "full_fallback"
      readonly fallbackReason: string
      readonly downloadedBytes: number
      readonly fullSizeBytes: number
    }

/** Such as "Full: 92,160.5 KB, To download: 4,096 KB (4%)". */
const PLAN_LINE = /^Full: ([\d,.]+) KB, To download: ([\d,.]+) KB\b/
const FALLBACK_PREFIX = "Cannot download differentially, fallback to full download: "
const MISSING_PREVIOUS_UPDATE_PREFIX = "No previous update to compare with"

/** Learns from a line that the updater logs. */
export function observeLogLine(signals: DownloadSignals, line: string): DownloadSignals {
  const plan = PLAN_LINE.exec(line)
  if (plan) {
    return { ...signals, plan: { fullBytes: toBytes(plan[1]!), downloadBytes: toBytes(plan[2]!) } }
  }
  if (line.startsWith(FALLBACK_PREFIX)) {
    return { ...signals, fallbackReason: toReason(line.slice(FALLBACK_PREFIX.length)) }
  }
  return line.startsWith(MISSING_PREVIOUS_UPDATE_PREFIX)
    ? { ...signals, missingPreviousUpdate: true }
    : signals
}

/** Whether the user had to download everything, and why. */
export function classifyDownload({
  plan,
  fallbackReason,
  missingPreviousUpdate,
  lastProgressTotal
}: DownloadSignals): DownloadClassification {
  if (plan && fallbackReason === undefined) {
    return {
      mode: "differential",
      downloadedBytes: plan.downloadBytes,
      fullSizeBytes: plan.fullBytes
    }
  }
  if (lastProgressTotal === undefined) return { mode: "cached" }
  const sizes = { downloadedBytes: lastProgressTotal, fullSizeBytes: lastProgressTotal }
  return missingPreviousUpdate || fallbackReason === "enoent"
    ? { mode: "full_no_cache", ...sizes }
    : { mode: "full_fallback", fallbackReason: fallbackReason ?? "not_attempted", ...sizes }
}

const toBytes = (kilobytes: string): number =>
  Math.round(Number(kilobytes.replaceAll(",", "")) * 1024)

/** A reason of a few, since the text of an error may hold the user's paths. */
function toReason(text: string): string {
  const code = /\b(E[A-Z]{3,}|ERR_[A-Z_]+)\b/.exec(text)?.[1]
  return code?.toLowerCase() ?? (/checksum|sha512/i.test(text) ? "checksum" : "other")
}
