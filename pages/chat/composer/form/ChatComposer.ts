import type { FormEvent } from "react"
import { TrackingEventName } from "#shared/telemetry/index.ts"
import { track } from "../../../telemetry/index.ts"
import type { SivoFormState } from "../../../design-system/index.ts"
import { hasContentSlashNode } from "../content/chipKinds.ts"
import type { EditorContent } from "../content/EditorContent.ts"
import { toRecentPrompt } from "../content/toRecentPrompt.ts"
import type { RichTextEditorHandle } from "../editor/RichTextEditorHandle.ts"
import type { EditorSummary } from "../editor/RichTextEditorProps.ts"
import type { ChatInputFile } from "../input-data/ChatInputFile.ts"
import { FORM_DEFAULT_VALUES, type ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"
import {
  getAvailableToolsAsRecord,
  isSettingWrite,
  type ChatInputSettings
} from "../settings/ChatInputSettings.ts"
import type { ChatInputHandle } from "./ChatInputHandle.ts"
import { chatInputSchema, isWorthSending } from "./chatInputSchema.ts"
import { getPlainText } from "./contentLength.ts"
import { getChatInputEscapeAction } from "./getChatInputEscapeAction.ts"

export type ChatInputForm = SivoFormState<ChatInputRecord>

export interface ChatComposerOptions {
  readonly settings: ChatInputSettings
  readonly defaultValues: ChatInputRecord
  readonly isGenerating: boolean
  readonly canStopGeneration: boolean
  /**
   * Sends the message. True once the chat has taken it up: until then its text may come back into the
   * composer.
   */
  readonly onSubmit: (record: ChatInputRecord) => boolean | Promise<boolean>
  readonly onStopGenerating?: (() => void) | undefined
  /** Goes first when Escape is pressed. True: the key is used up. */
  readonly onEscape?: (() => boolean) | undefined
  /** After the controls went back to how they were at first. */
  readonly onReset?: (() => void) | undefined
  /** A moment after a change of the message, or at once when it is asked for. */
  readonly onMessageChange?: ((message: EditorContent) => void) | undefined
  /** Offers what was sent again, where the surface does that. */
  readonly recordRecentPrompt?: ((prompt: EditorContent) => void) | undefined
  /** Signed out, a message leads to the sign-in instead. */
  readonly redirectToAuthWithPrompt?: ((text: string, isPasted: boolean) => void) | undefined
  /** The text comes from a link or from another program. */
  readonly isPrefilled?: boolean | undefined
}

/** The form follows the editor this much later: writing out a long text costs more than a key may. */
const messageDelayMs = 300

/** What can be done with one composer. The text stands in the editor, everything else in the form. */
export class ChatComposer implements ChatInputHandle {
  readonly form: ChatInputForm
  #options: ChatComposerOptions
  #editor: RichTextEditorHandle | null = null
  #hasMessage = false
  #isBehind = false
  #timer: ReturnType<typeof setTimeout> | undefined
  #lastEscape: number | null = null
  readonly #listeners = new Set<() => void>()

  constructor(form: ChatInputForm, options: ChatComposerOptions) {
    this.form = form
    this.#options = options
    this.#hasMessage = isWorthSending(options.defaultValues.message)
  }

  setOptions(options: ChatComposerOptions): void {
    this.#options = options
  }

  readonly setEditor = (editor: RichTextEditorHandle | null): void => {
    if (!editor) this.#bringMessageIntoForm()
    this.#editor = editor
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Whether the text alone is worth sending. Right after each key, unlike the form. */
  readonly hasMessage = (): boolean => this.#hasMessage

  readonly handleEditorChange = ({ hasText, chips }: EditorSummary): void => {
    const hasMessage =
      hasText || hasContentSlashNode(chips.map((content) => ({ type: "slash", content })))
    if (hasMessage !== this.#hasMessage) {
      this.#hasMessage = hasMessage
      for (const listener of this.#listeners) listener()
    }
    this.#isBehind = true
    this.#timer ??= setTimeout(() => this.#bringMessageIntoForm(), messageDelayMs)
  }

  readonly handleTextPasted = ({ length }: string): void => {
    if (length > 0) track(TrackingEventName.MESSAGE_INPUT_TEXT_PASTED, { length })
    const events = this.form.getValues("recordedEvents")
    const pastedTextLengths = [...events.pastedTextLengths, length]
    this.form.setValue("recordedEvents", { ...events, pastedTextLengths })
  }

  getValues(): ChatInputRecord {
    this.#bringMessageIntoForm()
    return this.form.getValues()
  }

  setValues(values: Partial<ChatInputRecord>): void {
    for (const name of fieldsInOrder) {
      const value = values[name]
      if (value === undefined) continue
      this.form.setValue(name, value, { shouldValidate: validatedFields.has(name) })
      if (name === "message") this.#editor?.setContent(value as EditorContent)
    }
  }

  setFiles(update: (files: readonly ChatInputFile[]) => readonly ChatInputFile[]): void {
    this.setValues({ files: update(this.form.getValues("files")) })
  }

  setReviewComments(
    update: (comments: readonly ReviewComment[]) => readonly ReviewComment[]
  ): void {
    this.setValues({ reviewComments: update(this.form.getValues("reviewComments")) })
  }

  readonly handleReset = (): void => {
    const { settings, defaultValues, onReset } = this.#options
    const { mode, modelConfig } = defaultValues
    const { libraries, project, agent, connectors, workflow } = FORM_DEFAULT_VALUES
    const { tools } = settings
    this.setValues({
      mode,
      modelConfig,
      ...(isSettingWrite(settings.libraries) && { libraries }),
      ...(isSettingWrite(settings.projects) && { project }),
      ...(isSettingWrite(settings.agents) && { agent }),
      ...(isSettingWrite(settings.connectors) && { connectors }),
      ...(isSettingWrite(settings.workflows) && { workflow }),
      ...(isSettingWrite(tools) && { tools: getAvailableToolsAsRecord(tools.details) })
    })
    void this.form.trigger()
    onReset?.()
  }

  restore(text: string, isPasted: boolean): void {
    const { recordedEvents } = this.form.getValues()
    this.setValues({
      message: [{ type: "text", content: text }],
      ...(isPasted && {
        recordedEvents: { ...recordedEvents, pastedTextLengths: [text.length] }
      })
    })
  }

  async validateWithOverride(
    overrides: Partial<ChatInputRecord>
  ): Promise<{ readonly status: "valid" | "invalid" }> {
    const { success } = await chatInputSchema.safeParseAsync({ ...this.getValues(), ...overrides })
    return { status: success ? "valid" : "invalid" }
  }

  async submitWithOverride(
    overrides: Partial<ChatInputRecord>,
    onStart?: () => void
  ): Promise<boolean> {
    const record = { ...this.getValues(), ...overrides }
    const { success } = await chatInputSchema.safeParseAsync(record)
    if (!success) return false
    onStart?.()
    return this.submitAndCloseMenu(record)
  }

  readonly focus = (): void => this.#editor?.focus()

  readonly isCursorAt = (edge: "start" | "end"): boolean => this.#editor?.isCursorAt(edge) ?? false

  readonly handleSubmit = (event: FormEvent<HTMLFormElement>): void => {
    event.preventDefault()
    // React hands the event on to the form that holds the dialog in which this one stands.
    event.stopPropagation()
    this.#bringMessageIntoForm()
    void this.form.handleSubmit(this.submitAndCloseMenu)(event)
  }

  /** Sends what the form has found valid. Tells whether it was sent. */
  readonly submitAndCloseMenu = async (record: ChatInputRecord): Promise<boolean> => {
    const { onSubmit, recordRecentPrompt, redirectToAuthWithPrompt, isPrefilled } = this.#options
    if (redirectToAuthWithPrompt) {
      const isPasted = isPrefilled || record.recordedEvents.pastedTextLengths.length > 0
      redirectToAuthWithPrompt(getPlainText(record.message), isPasted)
      return false
    }
    const prompt = toRecentPrompt(record.message)
    if (prompt) recordRecentPrompt?.(prompt)
    const answer = onSubmit(record)
    if (answer === false) return false
    this.setValues(emptyMessage)
    if (await answer) return true
    this.#bringBack(record)
    return false
  }

  /** Tells whether the key is used up. */
  readonly handleEscape = ({ allowReset }: { readonly allowReset: boolean }): boolean => {
    const { onEscape, onStopGenerating, isGenerating, canStopGeneration } = this.#options
    if (onEscape?.()) {
      this.#lastEscape = null
      return true
    }
    const now = performance.now()
    const action = getChatInputEscapeAction({
      ...this.getValues(),
      stopGeneration: {
        isGenerating,
        canStop: canStopGeneration,
        msSinceLastEscape: this.#lastEscape === null ? null : now - this.#lastEscape
      }
    })
    if (action === "stop_generation") {
      this.#lastEscape = null
      onStopGenerating?.()
      return true
    }
    this.#lastEscape = isGenerating && canStopGeneration ? now : null
    if (action === "ignore" || !allowReset) return false
    this.handleReset()
    return true
  }

  /** The user may have written on since: what was refused goes before it. */
  #bringBack(refused: ChatInputRecord): void {
    const newer = this.getValues()
    const isEmpty = getPlainText(newer.message) === ""
    const message: EditorContent = isEmpty
      ? refused.message
      : [...refused.message, { type: "text", content: "\n\n" }, ...newer.message]
    this.setValues({
      message,
      files: [...refused.files, ...newer.files],
      annotations: [...refused.annotations, ...newer.annotations],
      reviewComments: [...refused.reviewComments, ...newer.reviewComments],
      quote: newer.quote ?? refused.quote,
      workflow: newer.workflow ?? refused.workflow,
      recordedEvents: refused.recordedEvents,
      transcriptionsMetadata: refused.transcriptionsMetadata
    })
  }

  #bringMessageIntoForm(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
    if (!this.#isBehind || !this.#editor) return
    this.#isBehind = false
    const message = this.#editor.getContent()
    this.form.setValue("message", message, { shouldDirty: true, shouldValidate: true })
    this.#options.onMessageChange?.(message)
  }
}

/** What goes with a message. Model, libraries and the like stay for the next. */
const emptyMessage = {
  files: [],
  message: [],
  quote: null,
  recordedEvents: FORM_DEFAULT_VALUES.recordedEvents,
  annotations: [],
  reviewComments: [],
  transcriptionsMetadata: null,
  workflow: null
} satisfies Partial<ChatInputRecord>

const fieldsInOrder = [
  "agent",
  "connectors",
  "files",
  "libraries",
  "message",
  "mode",
  "modelConfig",
  "project",
  "quote",
  "recordedEvents",
  "annotations",
  "reviewComments",
  "tools",
  "transcriptionsMetadata",
  "workflow"
] as const satisfies readonly (keyof ChatInputRecord)[]

const validatedFields = new Set<keyof ChatInputRecord>([
  "files",
  "message",
  "annotations",
  "reviewComments",
  "workflow"
])
