import type { FormEvent } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { SivoFormState } from "../../../base/design-system/index.ts"
import { captureException, track } from "../../../base/telemetry/index.ts"
import { hasContentSlashNode } from "../content/chipKinds.ts"
import type { EditorContent, SlashNodeAttrs } from "../content/EditorContent.ts"
import { joinMessages } from "../content/joinMessages.ts"
import { toRecentPrompt } from "../content/toRecentPrompt.ts"
import type { ChatDraft } from "../drafts/ChatDraft.ts"
import { emptyDraft, type DraftContent } from "../drafts/DraftContent.ts"
import { PromptHistory } from "../drafts/PromptHistory.ts"
import type { RichTextEditorHandle } from "../editor/RichTextEditorHandle.ts"
import type { EditorSummary } from "../editor/RichTextEditorProps.ts"
import { getFileId, type ChatInputFile } from "../input-data/ChatInputFile.ts"
import { FORM_DEFAULT_VALUES, type ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"
import {
  getAvailableToolsAsRecord,
  isSettingWrite,
  type ChatInputSettings
} from "../settings/ChatInputSettings.ts"
import type { ChatInputSuggestionsHandle } from "../suggestions/ChatInputSuggestions.tsx"
import type { Listening, VoicedComposer } from "../voice/VoicedComposer.ts"
import type { ChatInputHandle } from "./ChatInputHandle.ts"
import { chatInputSchema, isWorthSending } from "./chatInputSchema.ts"
import { getPlainText } from "./contentLength.ts"
import { getChatInputEscapeAction } from "./getChatInputEscapeAction.ts"
import { handleArrowEvent } from "./messageKeys.ts"
import { contentFields } from "./useChatInputFormController.ts"

/** What a quote was taken from, in the words of usage events. */
export interface QuoteOrigin {
  readonly quote_source: "text" | "canva"
  readonly canva_type?: string
}

const textOrigin: QuoteOrigin = { quote_source: "text" }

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
  /** A file was taken out of the message, maybe while it was uploaded. */
  readonly onFileRemoved?: ((file: ChatInputFile) => void) | undefined
  /** It came back with its chip in the text. */
  readonly onFileRestored?: ((file: ChatInputFile) => void) | undefined
  /** Keeps what is written here until the service has it. */
  readonly draft?: ChatDraft | undefined
  /** What was sent in this chat, the oldest first. */
  readonly getPromptHistory?: (() => readonly EditorContent[]) | undefined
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
export class ChatComposer implements ChatInputHandle, VoicedComposer {
  readonly form: ChatInputForm
  #options: ChatComposerOptions
  #editor: RichTextEditorHandle | null = null
  #hasMessage = false
  #isBehind = false
  #timer: ReturnType<typeof setTimeout> | undefined
  #lastEscape: number | null = null
  #suggestions: ChatInputSuggestionsHandle | null = null
  #quoteOrigin = textOrigin
  #listening: Listening | null = null
  /** As soon as the last words are there. */
  #isAboutToSend = false
  readonly #history = new PromptHistory()
  /** Undo may bring their chips back. */
  readonly #removedFiles = new Map<string, ChatInputFile>()
  readonly #listeners = new Listeners()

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

  get editor(): RichTextEditorHandle | null {
    return this.#editor
  }

  readonly isListening = (): boolean => this.#listening !== null

  readonly setListening = (listening: Listening | null): void => {
    this.#listening = listening
    this.#listeners.tell()
  }

  completeDraft(before: EditorContent, message: EditorContent): void {
    this.#options.draft?.complete(before, message)
  }

  get quoteOrigin(): QuoteOrigin {
    return this.#quoteOrigin
  }

  /** Null: it is a text like any other. */
  readonly setQuoteOrigin = (origin: QuoteOrigin | null): void => {
    this.#quoteOrigin = origin ?? textOrigin
  }

  readonly setSuggestions = (suggestions: ChatInputSuggestionsHandle | null): void => {
    this.#suggestions = suggestions
  }

  readonly subscribe = this.#listeners.subscribe

  /** Whether the text alone is worth sending. Right after each key, unlike the form. */
  readonly hasMessage = (): boolean => this.#hasMessage

  readonly handleEditorChange = ({ hasText, chips }: EditorSummary): void => {
    const hasMessage =
      hasText || hasContentSlashNode(chips.map((content) => ({ type: "slash", content })))
    if (hasMessage !== this.#hasMessage) {
      this.#hasMessage = hasMessage
      this.#listeners.tell()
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
      this.form.setValue(name, value)
      if (name === "message") this.#editor?.setContent(value as EditorContent)
    }
    // Each of them can make the message worth sending, or too long.
    const changed = contentFields.filter((name) => name in values)
    if (changed.length > 0) void this.form.trigger(["message", ...changed])
  }

  setFiles(update: (files: readonly ChatInputFile[]) => readonly ChatInputFile[]): void {
    const files = this.form.getValues("files")
    const updated = update(files)
    if (updated !== files) this.setValues({ files: updated })
  }

  readonly removeFile = (id: string): void => {
    const file = this.form.getValues("files").find((file) => getFileId(file) === id)
    if (!file) return
    this.#removedFiles.set(id, file)
    this.setFiles((files) => files.filter((one) => one !== file))
    this.#options.onFileRemoved?.(file)
  }

  /** False when nobody knows the file any more. */
  readonly restoreFile = (id: string): boolean => {
    if (this.form.getValues("files").some((file) => getFileId(file) === id)) return true
    const file = this.#removedFiles.get(id)
    if (!file) return false
    this.setFiles((files) => [...files, file])
    this.#options.onFileRestored?.(file)
    return true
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
    const { success, data: record } = await chatInputSchema.safeParseAsync({
      ...this.getValues(),
      ...overrides
    })
    if (!success) return false
    onStart?.()
    return this.#submit(record, overrides)
  }

  readonly focus = (place?: "start" | "end"): void => this.#editor?.focus(place)

  readonly hasFocus = (): boolean => this.#editor?.hasFocus() ?? false

  /** Where the cursor last was. */
  readonly insertChip = (attrs: SlashNodeAttrs): void =>
    this.#editor?.insertSlashNodeAtCursor(attrs)

  /** For a menu of the bar that closes: whoever has chosen something writes on. */
  readonly takeFocusBack = (event: Event): void => {
    event.preventDefault()
    this.focus()
  }

  /** Up and down lead out of the text: to earlier prompts and to suggested answers. */
  readonly handleArrow = (event: KeyboardEvent): boolean => {
    const editor = this.#editor
    if (!editor) return false
    return handleArrowEvent(event, {
      isCursorAt: (edge) => editor.isCursorAt(edge),
      isBrowsingHistory: () => this.#history.isBrowsing(editor),
      handleArrowUpAtBoundary: () => this.#leaveText("previous", editor),
      handleArrowDownAtBoundary: () => this.#leaveText("next", editor)
    })
  }

  #leaveText(direction: "previous" | "next", editor: RichTextEditorHandle): boolean {
    const suggestions = this.#suggestions
    if (!suggestions) {
      const getPrompts = this.#options.getPromptHistory ?? (() => [])
      return this.#history.move(direction, editor, getPrompts)
    }
    // The options show their numbers: a message that is being typed must not be left by accident.
    if (this.#hasMessage) return true
    return direction === "previous" ? suggestions.focusLast() : suggestions.focusFirst()
  }

  readonly handleSubmit = (event: FormEvent<HTMLFormElement>): void => {
    event.preventDefault()
    // React hands the event on to the form that holds the dialog in which this one stands.
    event.stopPropagation()
    if (this.#listening) {
      const { submitter } = event.nativeEvent as SubmitEvent
      void this.#pressOnceHeard(this.#listening, submitter)
      return
    }
    this.#bringMessageIntoForm()
    void this.form.handleSubmit(this.submitAndCloseMenu)(event)
  }

  async #pressOnceHeard(listening: Listening, button: HTMLElement | null): Promise<void> {
    if (this.#isAboutToSend) return
    this.#isAboutToSend = true
    const isWhole = await listening.finish()
    this.#isAboutToSend = false
    // By then the button knows whether anything was said.
    if (isWhole) setTimeout(() => button?.click())
  }

  /** Sends what the form has found valid. Tells whether it was sent. */
  readonly submitAndCloseMenu = (record: ChatInputRecord): Promise<boolean> =>
    this.#submit(record, {})

  goToSignIn({ message, recordedEvents } = this.getValues()): void {
    const { redirectToAuthWithPrompt, isPrefilled } = this.#options
    const isPasted = isPrefilled || recordedEvents.pastedTextLengths.length > 0
    redirectToAuthWithPrompt?.(getPlainText(message), isPasted)
  }

  /** What was sent in place of the composer's own values does not touch those. */
  async #submit(record: ChatInputRecord, overrides: Partial<ChatInputRecord>): Promise<boolean> {
    const { draft, onSubmit, recordRecentPrompt, redirectToAuthWithPrompt } = this.#options
    if (redirectToAuthWithPrompt) {
      this.goToSignIn(record)
      return false
    }
    const prompt = toRecentPrompt(record.message)
    if (prompt) recordRecentPrompt?.(prompt)
    const answer = onSubmit(record)
    if (answer === false) return false
    const isTakenUp = Promise.resolve(answer).catch((error: unknown) => {
      captureException(error)
      return false
    })
    const leaving = Object.keys(emptyMessage).filter((name) => !(name in overrides))
    const own = pick(record, leaving)
    const isBack = draft?.keepSent(own, isTakenUp)
    this.setValues(pick(emptyMessage, leaving))
    if (await isTakenUp) return true
    if (isBack) await isBack
    else this.putBefore(own)
    return false
  }

  putBefore(content: Partial<ChatInputRecord>): void {
    const before = { ...FORM_DEFAULT_VALUES, ...content }
    const now = this.getValues()
    this.setValues({
      message: joinMessages(before.message, now.message),
      files: [...before.files, ...now.files],
      annotations: [...before.annotations, ...now.annotations],
      reviewComments: [...before.reviewComments, ...now.reviewComments],
      quote: now.quote ?? before.quote,
      workflow: now.workflow ?? before.workflow,
      recordedEvents: {
        pastedTextLengths: [
          ...before.recordedEvents.pastedTextLengths,
          ...now.recordedEvents.pastedTextLengths
        ]
      },
      transcriptionsMetadata: now.transcriptionsMetadata ?? before.transcriptionsMetadata
    })
  }

  /** Tells of each change of what a draft keeps, a moment later. */
  onContentChange(listener: (content: DraftContent) => void): () => void {
    return this.form.subscribe({
      formState: { values: true },
      callback: ({ name }) => {
        if (name !== undefined && name in emptyDraft) listener(this.form.getValues())
      }
    })
  }

  /** Tells whether the key is used up. */
  readonly handleEscape = ({ allowReset }: { readonly allowReset: boolean }): boolean => {
    const { onEscape, onStopGenerating, isGenerating, canStopGeneration } = this.#options
    if (this.#listening) {
      void this.#listening.finish()
      return true
    }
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

  #bringMessageIntoForm(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
    if (!this.#isBehind || !this.#editor) return
    this.#isBehind = false
    const message = this.#editor.getContent()
    this.form.setValue("message", message, { shouldDirty: true, shouldValidate: true })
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

const pick = (
  record: Partial<ChatInputRecord>,
  names: readonly string[]
): Partial<ChatInputRecord> =>
  Object.fromEntries(Object.entries(record).filter(([name]) => names.includes(name)))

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
