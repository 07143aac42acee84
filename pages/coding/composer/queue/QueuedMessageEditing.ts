import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { UserContentInput } from "#shared/service/code/content.ts"
import type { QueueItem } from "#shared/service/code/messages.ts"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"
import type { CodeSessionActions } from "../../session/index.ts"
import { replaceUserMessageEditableContent } from "../payload/editedContent.ts"

type Actions = Pick<
  CodeSessionActions,
  "startQueuedMessageEdit" | "saveQueuedMessageEdit" | "cancelQueuedMessageEdit"
>

/** A message that has left the queue's order for as long as somebody changes it. */
export interface QueuedEdit {
  readonly sessionId: string
  readonly editId: string
  readonly item: QueueItem
  /** The message waits until it aborts. */
  readonly controller: AbortController
}

export type QueuedEditState =
  | {
      readonly status: "starting"
      readonly edit: QueuedEdit
      /** The user did not want to wait for it. */
      readonly cancelRequested: boolean
    }
  | { readonly status: "editing" | "submitting"; readonly edit: QueuedEdit }

/** The session's page. */
export interface QueuedEditOptions {
  readonly sessionId: string
  readonly actions: Actions
  /** "lost": the message is no longer there to be changed, and what was written becomes a new one. */
  readonly onFailure: (failure: "edit" | "lost", error: unknown) => void
  /**
   * Takes the queued message out of the composer. What that held before is its ordinary draft, and comes
   * back by itself once nothing is edited.
   */
  readonly clearComposer: () => void
  readonly focusComposer: () => void
}

export interface EditedContent {
  readonly content: readonly UserContentInput[]
  /** Under which the files that are new in it were uploaded. */
  readonly idempotencyKey: string
}

/**
 * One queued message at a time that is taken back into the composer, changed, and saved or left as it was. It
 * waits while another session is shown: nobody wants the agent to read what is being changed.
 */
export class QueuedMessageEditing {
  #state: QueuedEditState | null = null
  #options: QueuedEditOptions
  readonly #listeners = new Listeners()

  constructor(options: QueuedEditOptions) {
    this.#options = options
  }

  /** For the page of this moment. */
  setOptions(options: QueuedEditOptions): void {
    this.#options = options
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getState = (): QueuedEditState | null => this.#state

  async startEdit(item: QueueItem): Promise<void> {
    if (this.#state) return
    const { actions, sessionId, onFailure } = this.#options
    const controller = new AbortController()
    const asked = { sessionId, editId: crypto.randomUUID(), item, controller }
    this.#set({ status: "starting", edit: asked, cancelRequested: false })
    try {
      const { editId } = asked
      const current = await actions.startQueuedMessageEdit(
        item.queueItemId,
        editId,
        controller.signal
      )
      const state = this.#state as QueuedEditState | null
      if (state?.status !== "starting" || state.edit !== asked) return
      if (state.cancelRequested) await this.cancelEdit(asked)
      else this.#set({ status: "editing", edit: { ...asked, item: current } })
    } catch (error) {
      if (this.finishEdit(asked)) onFailure("edit", error)
    }
  }

  /** Tells whether the queue has the change. Else it belongs back into the composer. */
  async saveEdit(change: EditedContent): Promise<boolean> {
    const state = this.#state
    if (state?.status !== "editing") return false
    const { edit } = state
    this.#set({ status: "submitting", edit })
    try {
      await this.#save(edit, change).catch((error: unknown) => {
        if (!isConflict(error)) throw error
        // The connection may have been lost for a moment, and the message with it. Maybe it still waits.
        return this.#holdAgainAndSave(edit, change)
      })
      this.finishEdit(edit)
      return true
    } catch (error) {
      if (this.#state?.edit !== edit) return false
      const isLost = isConflict(error)
      if (isLost) this.finishEdit(edit)
      else this.#set({ status: "editing", edit })
      this.#options.onFailure(isLost ? "lost" : "edit", error)
      return false
    }
  }

  async #save({ item, editId }: QueuedEdit, change: EditedContent): Promise<void> {
    const { queueItemId, clientMessageId, content } = item
    await this.#options.actions.saveQueuedMessageEdit({
      queueItemId,
      editId,
      clientMessageId: clientMessageId ?? editId,
      content: withAdditions(content, change.content),
      // Files that the message had before are known by then under any name.
      attachmentMessageIdempotencyKey: change.idempotencyKey,
      idempotencyKey: crypto.randomUUID()
    })
  }

  async #holdAgainAndSave(edit: QueuedEdit, change: EditedContent): Promise<void> {
    const editId = crypto.randomUUID()
    const { signal } = edit.controller
    const { queueItemId } = edit.item
    const item = await this.#options.actions.startQueuedMessageEdit(queueItemId, editId, signal)
    await this.#save({ ...edit, editId, item }, change)
  }

  /** True when the edit was current. */
  finishEdit(edit: QueuedEdit): boolean {
    if (this.#state?.edit !== edit) return false
    const wasSubmitting = this.#state.status === "submitting"
    this.#set(null)
    edit.controller.abort()
    if (wasSubmitting) this.#options.focusComposer()
    return true
  }

  async cancelEdit(edit: QueuedEdit): Promise<void> {
    if (this.#state?.edit !== edit) return
    // Before it has begun, the composer still holds what the user is writing.
    const hasBegun = this.#state.status !== "starting"
    if (hasBegun) this.#set({ status: "submitting", edit })
    const { queueItemId } = edit.item
    try {
      await this.#options.actions.cancelQueuedMessageEdit({
        queueItemId,
        editId: edit.editId
      })
    } catch (error) {
      if (this.#state?.edit === edit) this.#options.onFailure("edit", error)
    } finally {
      if (hasBegun && this.#state?.edit === edit) this.#options.clearComposer()
      this.finishEdit(edit)
    }
  }

  /** Tells whether the key is used up. */
  readonly handleQueuedEditEscape = (): boolean => {
    const state = this.#state
    if (!state) return false
    if (state.status === "starting") this.#set({ ...state, cancelRequested: true })
    if (state.status === "editing") void this.cancelEdit(state.edit)
    return true
  }

  /** The composer takes something else: the message goes on waiting as it was. */
  readonly leave = (): void => {
    const edit = this.#state?.edit
    if (!edit) return
    this.#set(null)
    edit.controller.abort()
  }

  #set(state: QueuedEditState | null): void {
    this.#state = state
    this.#listeners.tell()
  }
}

const isConflict = (error: unknown): boolean =>
  extractProcedureErrorDetails(error)?.code === "CONFLICT"

/** The words are new; files, skills and remarks of the message stay, and new ones come behind them. */
const withAdditions = (
  current: readonly UserContentInput[],
  edited: readonly UserContentInput[]
): UserContentInput[] => [
  ...replaceUserMessageEditableContent(current, edited),
  ...edited.filter(({ type }) => type !== "text" && type !== "plugin_mention")
]
