import type { ResumeRequest, SendRequest } from "#shared/records/chat/index.ts"

/** Never fails, and takes no longer than a question can wait. */
type ListAppTools = () => Promise<Pick<SendRequest, "appProvidedTools">>

/** A chat as the desktop knows it. */
export interface PlaceOfConversation {
  /** Null until the service has made the chat. */
  readonly chatId: string | null
  /** Names it until then. */
  readonly draftKey: string
  /** In which it is begun. */
  readonly projectId?: string
}

export type ComputerAccess = Pick<
  ResumeRequest,
  | "computerAccess"
  | "isComputerAccessUnasked"
  | "hasComputerAccessFailed"
  | "computerAccessFailureCode"
>

/** Tells what answers may reach on this computer. Never fails, and takes no longer than a question can wait. */
type ReadComputerAccess = (place: PlaceOfConversation) => Promise<ComputerAccess>

/** Gives what has been said in a meeting so far. Never fails. */
type ReadMeeting = () => Promise<Pick<SendRequest, "liveMeetingTranscript">>

/** Never fails: a question goes even when there is nothing to be done for it. */
export type PrepareQuestion = () => Promise<unknown>

/** What others do for a conversation's requests, and add to them. */
export class RequestSurroundings {
  #listAppTools: ListAppTools | null = null
  #readComputerAccess: ReadComputerAccess | null = null
  #prepareQuestion: PrepareQuestion | null = null
  #readMeeting: ReadMeeting | null = null

  /** Questions tell what apps lend to their answers, until the function is called that this gives. */
  readonly lendAppTools = (list: ListAppTools): (() => void) => {
    this.#listAppTools = list
    return () => {
      if (this.#listAppTools === list) this.#listAppTools = null
    }
  }

  /** Questions are shown at once and sent after this, until the function is called that this gives. */
  readonly prepareQuestions = (prepare: PrepareQuestion): (() => void) => {
    this.#prepareQuestion = prepare
    return () => {
      if (this.#prepareQuestion === prepare) this.#prepareQuestion = null
    }
  }

  /** Questions bring along what has been said by then, until the function is called that this gives. */
  readonly listenToMeeting = (read: ReadMeeting): (() => void) => {
    this.#readMeeting = read
    return () => {
      if (this.#readMeeting === read) this.#readMeeting = null
    }
  }

  /** Requests tell of this computer from now on, also those that leave when the page has gone. */
  readonly shareComputer = (read: ReadComputerAccess): void => {
    this.#readComputerAccess = read
  }

  async prepare(): Promise<void> {
    await this.#prepareQuestion?.()
  }

  async readComputerAccess(place: PlaceOfConversation): Promise<ComputerAccess | undefined> {
    return this.#readComputerAccess?.(place)
  }

  async readForQuestion(
    place: PlaceOfConversation
  ): Promise<Pick<SendRequest, "appProvidedTools" | "liveMeetingTranscript"> & ComputerAccess> {
    const [appTools, computerAccess, meeting] = await Promise.all([
      this.#listAppTools?.(),
      this.#readComputerAccess?.(place),
      this.#readMeeting?.()
    ])
    return { ...appTools, ...computerAccess, ...meeting }
  }
}
