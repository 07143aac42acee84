/*
 * Measures how long the browser took over key presses and sends in the composer, and counts them
 * by latency step. Listeners note the times of events in a buffer, while a performance observer
 * gathers durations by interaction. A submit or a timer drains the buffer; after a short delay the
 * two sides are matched by start time and emitted as counters. The state lives in this module, so
 * one observation at a time is expected.
 */
import type { TelemetryAttributes } from "#shared/desktop/telemetry/index.ts"
import { recordCounter } from "../../../../base/telemetry/index.ts"
import { eventTimings } from "./eventTimings.ts"
import { currentSession, tags } from "./sessions.ts"

export const COMPOSER_LATENCY = {
  input: "composer.input",
  sent: "composer.sent",
  queued: "composer.queued",
  bucket: "latency_bucket"
} as const

type ComposerMetric = (typeof COMPOSER_LATENCY)["input" | "sent" | "queued"]

interface ComposerInteraction {
  /**
   * Not readonly, because a key press is first counted as input and turns into a send when a
   * submit follows.
   */
  metric: ComposerMetric
  /** In milliseconds since the page began. */
  readonly eventTimes: number[]
}

interface ComposerBuffer {
  readonly interactions: ComposerInteraction[]
  /**
   * Taken at the first interaction of the buffer, so the counts keep that session even if another
   * begins before they are emitted.
   */
  readonly tags: TelemetryAttributes
  readonly drainTimer: ReturnType<typeof setTimeout>
}

interface InteractionTiming {
  readonly startTimes: number[]
  latency: number
}

/**
 * Must outlast a buffer: 30 s of gathering and 1 s of delay make 31 s, well below these 60 s.
 * Otherwise timings would be gone before they are matched.
 */
const COMPOSER_ENTRY_RETENTION_MS = 60_000
const COMPOSER_DRAIN_MS = 30_000
/** The browser tells how long an event took only after the next frames. */
const COMPOSER_EMIT_DELAY_MS = 1000
const COMPOSER_FORM_SELECTOR = "[data-composer=form]"
const COMPOSER_EDITOR_SELECTOR = "[data-composer=editor]"
const COMPOSER_GENERATING_SELECTOR = "[data-composer=answered]"
const MODIFIER_KEYS: ReadonlySet<string> = new Set([
  "Alt",
  "AltGraph",
  "CapsLock",
  "Control",
  "Fn",
  "Meta",
  "Shift"
])
/** Upper ends in milliseconds; the last one has none. */
const buckets = [16, 50, 100, 200, 500, 1000]

/** By interaction, as the browser numbers them. */
const composerTimings = new Map<number, InteractionTiming>()
let composerBuffer: ComposerBuffer | null = null
/**
 * Buffers that wait out the emit delay; being removed from here is what entitles a buffer to be
 * emitted, once.
 */
const drainedBuffers = new Set<ComposerBuffer>()
/** By the key's code. */
const pressedKeys = new Map<string, ComposerInteraction>()
let lastTrigger: KeyboardEvent | MouseEvent | null = null
let pointerTimes: number[] = []
let clickTimes: number[] = []
/**
 * Kept outside `observeComposer` so that a drain can fetch entries that have not been delivered
 * yet.
 */
let observer: PerformanceObserver | null = null

/** Counts how quickly the composer answers: keys, and messages that are sent. */
export function observeComposer(): () => void {
  const ending = new AbortController()
  // Capturing at the document hears events before handlers further down can stop them. The shared
  // signal lets one abort remove every listener.
  const options = { capture: true, passive: true, signal: ending.signal } as const
  observer = new PerformanceObserver((list) => collectComposerEntries(list.getEntries()))
  observer.observe(eventTimings(16))
  document.addEventListener("keydown", hearKeyDown, options)
  document.addEventListener("keyup", hearKeyUp, options)
  document.addEventListener("pointerdown", ({ timeStamp }) => (pointerTimes = [timeStamp]), options)
  document.addEventListener("pointerup", ({ timeStamp }) => pointerTimes.push(timeStamp), options)
  document.addEventListener("click", hearClick, options)
  document.addEventListener("submit", hearSubmit, options)
  return () => {
    ending.abort()
    observer?.disconnect()
    observer = null
  }
}

export function recordComposerInteraction(
  metric: ComposerMetric,
  eventTimes: readonly number[]
): ComposerInteraction {
  composerBuffer ??= {
    interactions: [],
    tags: tags(currentSession()),
    drainTimer: setTimeout(drainComposer, COMPOSER_DRAIN_MS)
  }
  // The times are copied, so later changes to the caller's array do no harm. The returned object
  // is the one in the buffer, which lets a key's release still be added to it.
  const interaction = { metric, eventTimes: [...eventTimes] }
  composerBuffer.interactions.push(interaction)
  return interaction
}

/** What was gathered belongs together: the next interaction begins anew. */
export function drainComposer(): void {
  const buffer = composerBuffer
  if (!buffer) return
  clearTimeout(buffer.drainTimer)
  // Cleared before the delay starts, so whatever happens meanwhile goes into a new buffer.
  composerBuffer = null
  drainedBuffers.add(buffer)
  setTimeout(() => {
    collectComposerEntries(observer?.takeRecords() ?? [])
    emitComposerBuffer(buffer)
  }, COMPOSER_EMIT_DELAY_MS)
}

/** Which of a few steps a latency belongs to, so that all of them can be counted. */
export function latencyBucket(latency: number): string {
  // Upper ends are inclusive: 16 gives `0_16`, 120 gives `100_200`, and 1200 finds no end and
  // gives `over_1000`.
  const index = buckets.findIndex((end) => latency <= end)
  if (index === -1) return `over_${buckets.at(-1)}`
  return `${buckets[index - 1] ?? 0}_${buckets[index]}`
}

function emitComposerBuffer(buffer: ComposerBuffer): void {
  if (!drainedBuffers.delete(buffer)) return
  const counts = new Map<string, Map<ComposerMetric, number>>()
  for (const interaction of buffer.interactions) {
    const bucket = latencyBucket(composerLatency(interaction))
    const byMetric = counts.get(bucket) ?? new Map<ComposerMetric, number>()
    counts.set(bucket, byMetric)
    byMetric.set(interaction.metric, (byMetric.get(interaction.metric) ?? 0) + 1)
  }
  for (const [bucket, byMetric] of counts) {
    for (const [metric, count] of byMetric) {
      recordCounter(metric, count, { ...buffer.tags, [COMPOSER_LATENCY.bucket]: bucket })
    }
  }
}

function composerLatency({ eventTimes }: ComposerInteraction): number {
  // Event times and entry start times may differ by up to 1 ms: 1000.4 matches an entry that
  // starts at 1000.
  const isMeant = (start: number) => eventTimes.some((time) => Math.abs(time - start) <= 1)
  // Takes the longest latency among the matching interactions. Without a match the result is 0,
  // which is counted in `0_16`.
  return Array.from(composerTimings.values()).reduce(
    (longest, { startTimes, latency }) =>
      latency > longest && startTimes.some(isMeant) ? latency : longest,
    0
  )
}

function collectComposerEntries(entries: readonly PerformanceEntry[]): void {
  for (const { interactionId, startTime, duration } of entries as PerformanceEventTiming[]) {
    // The browser gives 0 or nothing to events that belong to no interaction.
    if (!interactionId) continue
    const timing = composerTimings.get(interactionId) ?? { startTimes: [], latency: 0 }
    composerTimings.set(interactionId, timing)
    timing.startTimes.push(startTime)
    // One press yields several entries, such as keydown and keyup; the slowest stands for the
    // whole.
    timing.latency = Math.max(timing.latency, duration)
  }
  const oldest = performance.now() - COMPOSER_ENTRY_RETENTION_MS
  for (const [id, { startTimes }] of composerTimings) {
    // Judged by the latest start, so a long press is kept while its last event is recent.
    if (Math.max(...startTimes) < oldest) composerTimings.delete(id)
  }
}

function hearKeyDown(event: KeyboardEvent): void {
  const { code, key, metaKey, ctrlKey, target, timeStamp } = event
  // A repeated keydown begins a new interaction, and a later release belongs to that one.
  pressedKeys.delete(code)
  if (!isWithin(target, COMPOSER_EDITOR_SELECTOR) || MODIFIER_KEYS.has(key)) return
  if (key === "Enter" && (metaKey || ctrlKey)) return
  lastTrigger = event
  pressedKeys.set(code, recordComposerInteraction(COMPOSER_LATENCY.input, [timeStamp]))
}

/** Its release is part of the same press. */
function hearKeyUp({ code, timeStamp }: KeyboardEvent): void {
  pressedKeys.get(code)?.eventTimes.push(timeStamp)
  pressedKeys.delete(code)
}

function hearClick(event: MouseEvent): void {
  const { detail, target, timeStamp } = event
  const earlier = pointerTimes
  pointerTimes = []
  // A key that sends presses the button.
  if (lastTrigger?.type === "keydown" && detail === 0) return
  if (!isWithin(target, COMPOSER_FORM_SELECTOR)) return
  // A real click joins its pointer times, for example `[1000, 1080, 1081]`, so an entry for any of
  // the three can be matched. With a `detail` of 0 no pointer was involved, and earlier pointer
  // times are left out.
  clickTimes = detail === 0 ? [timeStamp] : [...earlier, timeStamp]
  lastTrigger = event
}

function hearSubmit({ target }: SubmitEvent): void {
  if (!(target instanceof HTMLFormElement) || !target.matches(COMPOSER_FORM_SELECTOR)) return
  const isAnswered = target.querySelector(COMPOSER_GENERATING_SELECTOR) !== null
  const metric = isAnswered ? COMPOSER_LATENCY.queued : COMPOSER_LATENCY.sent
  if (lastTrigger?.type === "keydown") {
    const { timeStamp } = lastTrigger
    // The keydown's own time is the first of its interaction and serves to find it. Changing its
    // metric, instead of recording anew, keeps one press from being counted twice.
    const pressed = composerBuffer?.interactions.find(({ eventTimes: [at] }) => at === timeStamp)
    if (pressed) pressed.metric = metric
  } else if (lastTrigger) recordComposerInteraction(metric, clickTimes)
  drainComposer()
}

const isWithin = (target: EventTarget | null, selector: string): boolean =>
  target instanceof Element && target.closest(selector) !== null
