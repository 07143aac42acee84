import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"

export type PromptTrigger = "mic" | "calendar"

/** The one question on the screen whether to record, and what a yes would record. */
export interface VisiblePrompt {
  readonly activeTrigger: PromptTrigger
  /** Of a program that has begun to listen: the meeting that a yes begins. */
  readonly detectedMeetingId: string | null
  readonly micPromptOwnerKey: string | null
  readonly pendingCalendarSnapshot: CalendarPromptSnapshot | null
}

/** What the questions and the start of a recording know of each other. */
export class PromptState {
  readonly #onClear: () => void
  #visible: VisiblePrompt | null = null
  #startTrigger: PromptTrigger | null = null

  /** `onClear` closes what hangs on the question, such as its menu. */
  constructor(onClear: () => void = () => {}) {
    this.#onClear = onClear
  }

  get visible(): VisiblePrompt | null {
    return this.#visible
  }

  get isPromptVisible(): boolean {
    return this.#visible !== null
  }

  markMicPromptVisible({
    meetingId,
    ownerKey,
    calendarSnapshot
  }: {
    readonly meetingId: string
    readonly ownerKey: string
    readonly calendarSnapshot: CalendarPromptSnapshot | null
  }): void {
    this.#visible = {
      activeTrigger: "mic",
      detectedMeetingId: meetingId,
      micPromptOwnerKey: ownerKey,
      pendingCalendarSnapshot: calendarSnapshot
    }
  }

  markCalendarPromptVisible({ snapshot }: { readonly snapshot: CalendarPromptSnapshot }): void {
    this.#visible = {
      activeTrigger: "calendar",
      detectedMeetingId: null,
      micPromptOwnerKey: null,
      pendingCalendarSnapshot: snapshot
    }
  }

  clearPromptState(): void {
    this.#visible = null
    this.#onClear()
  }

  noteStartTrigger(trigger: PromptTrigger): void {
    this.#startTrigger = trigger
  }

  /** Why the recording begins that begins now. Null when somebody began it by themselves. */
  takeStartTrigger(): PromptTrigger | null {
    const trigger = this.#startTrigger
    this.#startTrigger = null
    return trigger
  }
}
