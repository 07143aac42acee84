import { isDeepStrictEqual } from "node:util"
import { OpenQuestions, waitAtMost } from "../../../base/waits/index.ts"
import { AppServerConnectionError } from "../../agent-runtime/index.ts"
import { localCodeUnavailable } from "../errors/refusals.ts"
import { appServerErrorCode } from "../local/appServerErrorCode.ts"
import type { LocalCode } from "../local/LocalCode.ts"

/** Most answers come within it. Lists that are read twice would jump. */
const MOMENT_MS = 1000
/** While another answer is late. */
const SHORT_MOMENT_MS = 250
/** Several lists come late together, and a runtime that is always slow has news with each of them. */
const TELL_DELAY_MS = 100
const TELL_EVERY_MS = 3000
const MAX_KEPT = 200

/**
 * What this machine says for lists that also have others to ask. A runtime that is silent or has ended holds
 * nobody up: what it said before counts, until it speaks again and pages are told to read anew.
 */
export class LocalAnswers {
  readonly #tellReturn: () => void
  readonly #open: OpenQuestions
  /** By question, the latest used last. */
  readonly #known = new Map<string, unknown>()
  #lateCount = 0
  #toldAt = 0
  #telling: NodeJS.Timeout | undefined

  constructor(tellReturn: () => void) {
    this.#tellReturn = tellReturn
    this.#open = new OpenQuestions({ isPassing, onAnswered: () => this.#tellSoon() })
  }

  /** As `findLocalProject` asks for them. */
  projectsOf({ localProjects }: Pick<LocalCode, "localProjects">) {
    const list = () => this.read("projects.list", null, () => localProjects.list(), true)
    return { localProjects: { list } }
  }

  /** Where there are no others to show, it waits for the first answer. */
  async read<Answer>(
    route: string,
    input: unknown,
    ask: () => Promise<Answer>,
    hasOthers: boolean
  ): Promise<Answer> {
    const question = `${route} ${JSON.stringify(input)}`
    const asked = ask()
    const momentMs = this.#lateCount > 0 ? SHORT_MOMENT_MS : MOMENT_MS
    const isInTime = await waitAtMost(momentMs, asked)
    const known = this.#known.get(question) as Answer | undefined
    if (isInTime) {
      try {
        return this.#keep(question, await asked)
      } catch (error) {
        this.#open.add(question, ask, error)
        if (known === undefined || !isPassing(error)) throw error
        return known
      }
    }
    void this.#takeLate(question, ask, asked, known)
    if (known !== undefined) return known
    if (hasOthers) throw localCodeUnavailable()
    return asked
  }

  async #takeLate<Answer>(
    question: string,
    ask: () => Promise<Answer>,
    asked: Promise<Answer>,
    known: Answer | undefined
  ): Promise<void> {
    this.#lateCount++
    try {
      const answer = this.#keep(question, await asked)
      if (!isDeepStrictEqual(answer, known)) this.#tellSoon()
    } catch (error) {
      this.#open.add(question, ask, error)
    } finally {
      this.#lateCount--
    }
  }

  #keep<Answer>(question: string, answer: Answer): Answer {
    this.#known.delete(question)
    this.#known.set(question, answer)
    if (this.#known.size > MAX_KEPT) this.#known.delete(this.#known.keys().next().value!)
    return answer
  }

  #tellSoon(): void {
    if (this.#telling) return
    const delay = Math.max(TELL_DELAY_MS, this.#toldAt + TELL_EVERY_MS - Date.now())
    this.#telling = setTimeout(() => {
      this.#telling = undefined
      this.#toldAt = Date.now()
      this.#tellReturn()
    }, delay).unref()
  }
}

/** Whether the runtime has decided nothing. */
const isPassing = (error: unknown): boolean =>
  error instanceof AppServerConnectionError || appServerErrorCode(error) === "internal_error"
