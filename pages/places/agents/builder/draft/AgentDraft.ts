import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { Agent, AgentContent, AgentUpdate } from "#shared/service/agent.ts"
import { SaveLoop } from "../../../../service/text-drafts/index.ts"
import { chooseAgentChanges, type AgentField } from "./chooseAgentChanges.ts"
import { chooseChangesToRestore, type UnsavedChanges } from "./unsavedAgents.ts"

/** "saving" from the first change on, "saved" once the service has all of them. */
export type AgentSaveStatus = "idle" | "saving" | "saved" | "error"

export interface AgentDraftState {
  readonly values: AgentContent
  readonly status: AgentSaveStatus
  /** Of the last save, if it failed. It stays until one succeeds. */
  readonly error: unknown
  /** Counts the instructions that came from the service: the editor then shows them. */
  readonly instructionsTaken: number
}

export interface AgentDraftServices {
  readonly save: (update: AgentUpdate) => Promise<Agent>
  readonly isDocumentLibraryEnabled: () => boolean
  /** Hears of each save that succeeded. */
  readonly onSaved: (agent: Agent) => void
  /** Keeps what may get lost with the page. Null once the service has all of it. */
  readonly keep: (changes: UnsavedChanges | null) => void
}

/** So soon a change is safe on this machine, in milliseconds. Reading out a long text takes a moment. */
const keepMs = 200
/** After the last change it goes to the service. */
const quietMs = 600
/** So long it still says that it saves: nobody could read a shorter notice. */
const savingNoticeMs = 800

/**
 * An agent as its form shows it. It saves by itself, one save at a time, and each is compared with the
 * last that succeeded. It outlives the page, until the service has everything.
 */
export class AgentDraft {
  readonly id: string
  #state: AgentDraftState
  #saved: AgentContent
  #savedAt: Date
  readonly #unsure = new Set<AgentField>()
  readonly #services: AgentDraftServices
  readonly #listeners = new Listeners()
  #readInstructions: (() => AgentContent["richSystemPrompt"]) | null = null
  readonly #saves = new SaveLoop({
    hasUnsaved: () => this.hasUnsaved(),
    save: () => this.#save(),
    finish: () => this.#finish()
  })
  #keepTimer: ReturnType<typeof setTimeout> | undefined
  #savedTimer: ReturnType<typeof setTimeout> | undefined
  #isDiscarded = false
  #isKept = false

  constructor(agent: Agent, services: AgentDraftServices) {
    this.id = agent.id
    this.#saved = toContent(agent)
    this.#savedAt = agent.updatedAt
    this.#services = services
    this.#state = { values: this.#saved, status: "idle", error: null, instructionsTaken: 0 }
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): AgentDraftState => this.#state

  /** The page may be gone before the service has answered. */
  keepUnsaved(): void {
    clearTimeout(this.#keepTimer)
    this.#keepTimer = undefined
    const to = this.#getUnsaved()
    if (this.#isDiscarded || Object.keys(to).length === 0) return
    const known = Object.entries(this.#saved).filter(([field]) => field in to)
    this.#services.keep({ from: Object.fromEntries(known), to })
    this.#isKept = true
  }

  hasUnsaved(): boolean {
    return !this.#isDiscarded && Object.keys(this.#getUnsaved()).length > 0
  }

  change(fields: Partial<AgentContent>): void {
    this.#set({ values: { ...this.#state.values, ...fields } })
    this.#saveSoon()
  }

  /** The editor writes a long text out only when it is asked to: here with the next save. */
  changeInstructions(read: () => AgentContent["richSystemPrompt"]): void {
    this.#readInstructions = read
    this.#saveSoon()
  }

  /** Brings back what an earlier page may not have saved. */
  readonly restore = (kept: UnsavedChanges | null): void => {
    if (!kept) return
    this.#isKept = true
    this.#takeInstructions()
    const { values, instructionsTaken } = this.#state
    const missing = Object.entries(chooseChangesToRestore(this.#saved, kept)).filter(([field]) =>
      isEqual(values[field as AgentField], this.#saved[field as AgentField])
    )
    if (missing.length > 0) {
      const hasInstructions = missing.some(([field]) => field === "richSystemPrompt")
      this.#set({ instructionsTaken: instructionsTaken + (hasInstructions ? 1 : 0) })
      this.change(Object.fromEntries(missing))
    } else if (!this.hasUnsaved()) {
      this.#forgetKept()
    }
  }

  /** Saves now. Tells whether the service has all that stands in the form. */
  readonly flush = (): Promise<boolean> => this.#saves.flush()

  /** Takes what others have changed meanwhile. Whatever the user has changed stays. */
  takeIn(agent: Agent): void {
    // The answer to a save brings all there is. An older answer would take the save back.
    if (this.#saves.isSaving || agent.updatedAt.getTime() <= this.#savedAt.getTime()) return
    this.#follow(agent, {})
  }

  /** While it is held nothing is sent: what is unsaved waits on this machine for its writer. */
  hold(isHeld: boolean): void {
    this.#saves.hold(isHeld)
    if (isHeld) this.keepUnsaved()
    else if (this.hasUnsaved()) this.#saveSoon()
  }

  /** There is no agent any more: nothing is saved from now on. */
  discard(): void {
    this.#isDiscarded = true
    this.#saves.hold(true)
    clearTimeout(this.#keepTimer)
    this.#stopSavedTimer()
  }

  #getUnsaved(): Partial<AgentContent> {
    this.#takeInstructions()
    return chooseAgentChanges({
      values: this.#state.values,
      saved: this.#saved,
      unsure: this.#unsure,
      isDocumentLibraryEnabled: this.#services.isDocumentLibraryEnabled()
    })
  }

  async #save(): Promise<boolean> {
    const changes = this.#getUnsaved()
    this.#stopSavedTimer()
    this.#set({ status: "saving" })
    let agent: Agent
    try {
      agent = await this.#services.save({ id: this.id, ...changes })
    } catch (error) {
      for (const field of Object.keys(changes)) this.#unsure.add(field as AgentField)
      this.#set({ status: "error", error })
      this.keepUnsaved()
      this.#saves.tryAgain(error)
      return false
    }
    this.#unsure.clear()
    this.#set({ error: null })
    this.#follow(agent, changes)
    if (this.hasUnsaved()) this.keepUnsaved()
    else this.#forgetKept()
    this.#savedTimer = setTimeout(() => this.#set({ status: "saved" }), savingNoticeMs)
    this.#services.onSaved(agent)
    return true
  }

  #finish(): void {
    this.#forgetKept()
    // What was changed and taken back asks for no save, and none is shown.
    if (this.#state.status === "saving" && !this.#savedTimer) this.#set({ status: "idle" })
  }

  /** The service's fields become the ones to compare with, and show where the user has changed nothing. */
  #follow(agent: Agent, sent: Partial<AgentContent>): void {
    this.#takeInstructions()
    const { values, instructionsTaken } = this.#state
    const theirs = toContent(agent)
    const isUntouched = (field: AgentField): boolean =>
      !(field in sent) && !this.#unsure.has(field) && isEqual(values[field], this.#saved[field])
    const taken = Object.fromEntries(
      Object.entries(theirs).filter(
        ([field, value]) =>
          isUntouched(field as AgentField) && !isEqual(value, values[field as AgentField])
      )
    )
    // What was sent counts as it was sent: the service may have trimmed it.
    this.#saved = { ...theirs, ...sent }
    this.#savedAt = agent.updatedAt
    if (Object.keys(taken).length === 0) return
    this.#set({
      values: { ...values, ...taken },
      instructionsTaken: instructionsTaken + ("richSystemPrompt" in taken ? 1 : 0)
    })
  }

  #forgetKept(): void {
    if (this.#isKept) this.#services.keep(null)
    this.#isKept = false
  }

  #takeInstructions(): void {
    const richSystemPrompt = this.#readInstructions?.()
    this.#readInstructions = null
    if (richSystemPrompt) this.#set({ values: { ...this.#state.values, richSystemPrompt } })
  }

  #saveSoon(): void {
    this.#stopSavedTimer()
    const { status } = this.#state
    // Most letters change nothing else that is drawn.
    if (status !== "error" && status !== "saving") this.#set({ status: "saving" })
    // The next letter does not put it off: whoever types on and on may be interrupted, too.
    this.#keepTimer ??= setTimeout(() => this.keepUnsaved(), keepMs)
    this.#saves.saveSoon(quietMs)
  }

  #stopSavedTimer(): void {
    clearTimeout(this.#savedTimer)
    this.#savedTimer = undefined
  }

  #set(change: Partial<AgentDraftState>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }
}

const toContent = ({
  name,
  description,
  richSystemPrompt,
  tone,
  features,
  integrations,
  libraries,
  avatar
}: Agent): AgentContent => ({
  name,
  description,
  richSystemPrompt,
  tone,
  features,
  integrations,
  libraries,
  avatar
})
