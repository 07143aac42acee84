import { ApprovalCallbackOutputSchema } from "#shared/desktop/agent-runtime/callbacks.ts"
import type {
  AppServerHistoryEntry,
  HistoryEntryOf
} from "#shared/desktop/agent-runtime/entries.ts"
import type { AppServerTurn } from "#shared/desktop/agent-runtime/sessions.ts"
import type { SessionHistory } from "../../store/SessionHistory.ts"
import type { Ask, AskEnd, EffectDetail } from "../../tools/TurnHost.ts"

/** Of a longer turn the beginning is written once more. */
const MAX_ENTRIES = 1000

/**
 * What an earlier process has written of a turn that runs again from its beginning. Whatever comes out the
 * same is not written a second time, and the user is not asked again. Each entry is taken once.
 */
export class LeftEntries {
  #entries: readonly AppServerHistoryEntry[]

  constructor(entries: readonly AppServerHistoryEntry[]) {
    this.#entries = entries
  }

  /** A yes counts only for what had not begun: nobody has allowed it twice. */
  takeAnswer({ detail }: Ask): AskEnd | undefined {
    const isSame = isSameQuestion(detail)
    const entry = this.#take(
      "callback",
      (callback) => isSame(callback) && !(isYes(callback) && this.#hasBegun(callback))
    )
    return entry?.state as AskEnd | undefined
  }

  /** It was allowed, and nobody knows how far it came. */
  mayHaveRun({ detail }: Ask): boolean {
    const isSame = isSameQuestion(detail)
    return this.#entries.some((entry) => entry.type === "callback" && isSame(entry) && isYes(entry))
  }

  /** The use of a tool that had waited for the user. */
  takeBlocked({ toolName, input }: EffectDetail): HistoryEntryOf<"effect"> | undefined {
    const isSame = isSameAs([toolName, input])
    return this.#take(
      "effect",
      ({ detail, generationStatus }) =>
        generationStatus !== "completed" && isSame([detail.toolName, detail.input])
    )
  }

  takeText(type: "message" | "reasoning", text: string): boolean {
    const isSame = isSameAs([{ type: "text", text }])
    const entry = this.#take(type, (written) => !written.isRetriedDraft && isSame(written.content))
    return entry !== undefined
  }

  #hasBegun({ relatedEntryId }: HistoryEntryOf<"callback">): boolean {
    const step = this.#entries.find(({ id }) => id === relatedEntryId)
    return step?.generationStatus === "completed"
  }

  #take<Type extends AppServerHistoryEntry["type"]>(
    type: Type,
    isMeant: (entry: HistoryEntryOf<Type>) => boolean
  ): HistoryEntryOf<Type> | undefined {
    const entry = this.#entries.find(
      (each) => each.type === type && isMeant(each as HistoryEntryOf<Type>)
    )
    this.#entries = this.#entries.filter((each) => each !== entry)
    return entry as HistoryEntryOf<Type> | undefined
  }
}

export function readLeftEntries(
  history: SessionHistory,
  { inputEntryId }: AppServerTurn
): LeftEntries {
  const place = history.turnAround(inputEntryId)
  return new LeftEntries(place ? history.readRange(place.start, place.end, MAX_ENTRIES) : [])
}

/** What would be allowed is a part of the question: a file that has changed since is asked about anew. */
function isSameQuestion(detail: Ask["detail"]): (callback: HistoryEntryOf<"callback">) => boolean {
  const isSame = isSameAs(detail)
  return ({ state, detail: asked }) =>
    state.status === "answered" && isSame({ ...asked, mayHaveRun: undefined })
}

const isYes = ({ state }: HistoryEntryOf<"callback">): boolean =>
  ApprovalCallbackOutputSchema.safeParse(state.output).data?.decision.type === "approve"

/** By what would be stored of it. */
function isSameAs(value: unknown): (other: unknown) => boolean {
  const text = JSON.stringify(value)
  return (other) => JSON.stringify(other) === text
}
