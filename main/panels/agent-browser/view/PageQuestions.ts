import type { App, AppWindow, PageDialog, PasswordRequest } from "#desktop-shell"
import { translate } from "../../../base/texts/index.ts"

export interface PageQuestionsOptions {
  readonly app: Pick<App, "name" | "showMessageBox" | "showTextQuestion">
  readonly window: AppWindow
  /** Nobody answers for a page that is not seen. */
  readonly isVisible: () => boolean
}

/** A page that asks on and on, without a word from its user, is not heard any more. */
const mostInARow = 5
/** What a page writes must not grow over the screen. */
const longestText = 1000
const mostLines = 15

/** Asks the user what a page wants to know. */
export class PageQuestions {
  readonly #options: PageQuestionsOptions
  #asked = 0
  #ending = new AbortController()

  constructor(options: PageQuestionsOptions) {
    this.#options = options
  }

  /** The user goes on with the page. */
  restart(): void {
    this.#asked = 0
  }

  /** Takes back what is asked now: the answers are no. */
  dismiss(): void {
    this.#ending.abort()
    this.#ending = new AbortController()
  }

  async answerDialog(dialog: PageDialog): Promise<void> {
    const isAsked = this.#begin()
    try {
      if (!isAsked) dialog.answer(false)
      else if (dialog.type === "prompt") await this.#prompt(dialog)
      else await this.#confirm(dialog)
    } catch {
      // The page would stand still for ever.
      dialog.answer(false)
    }
  }

  async answerPassword({ origin, signal, answer }: PasswordRequest): Promise<void> {
    if (!this.#begin()) {
      answer(null)
      return
    }
    const { app, window } = this.#options
    const isInsecure = origin.startsWith("http:")
    const question = {
      title: app.name,
      message: translate("browserQuestions.signInTo", { site: siteOf(origin) }),
      ...(isInsecure && { detail: translate("browserQuestions.insecure") }),
      fields: [
        { label: translate("browserQuestions.username") },
        { label: translate("browserQuestions.password"), isSecret: true }
      ],
      buttons: [translate("browserQuestions.signIn"), translate("browserQuestions.cancel")]
    } as const
    const texts = await app
      .showTextQuestion(window, question, this.#until(signal))
      .catch(() => null)
    const [username = "", password = ""] = texts ?? []
    answer(texts && { username, password })
  }

  async #prompt({ url, message, defaultText, signal, answer }: PageDialog): Promise<void> {
    const { app, window } = this.#options
    const question = {
      title: app.name,
      message: translate("browserQuestions.says", { site: siteOf(url) }),
      detail: shorten(message),
      fields: [{ label: translate("browserQuestions.answer"), value: defaultText }],
      buttons: [translate("browserQuestions.ok"), translate("browserQuestions.cancel")]
    } as const
    const texts = await app.showTextQuestion(window, question, this.#until(signal))
    answer(texts !== null, texts?.[0])
  }

  async #confirm({ type, url, message, signal, answer }: PageDialog): Promise<void> {
    const { app, window } = this.#options
    const labels = [translate("browserQuestions.ok"), translate("browserQuestions.cancel")]
    const box = {
      type: type === "alert" ? "info" : "question",
      title: app.name,
      message: translate("browserQuestions.says", { site: siteOf(url) }),
      detail: shorten(message),
      buttons: type === "alert" ? labels.slice(0, 1) : labels,
      cancelButton: 1
    } as const
    answer((await app.showMessageBox(window, box, this.#until(signal))) === 0)
  }

  #begin(): boolean {
    return this.#options.isVisible() && ++this.#asked <= mostInARow
  }

  #until(signal: AbortSignal): AbortSignal {
    return AbortSignal.any([signal, this.#ending.signal])
  }
}

/** Who asks, in a form that the page cannot choose. */
const siteOf = (address: string): string => URL.parse(address)?.host || address.slice(0, 100)

function shorten(text: string): string {
  const lines = text.slice(0, longestText).split("\n", mostLines)
  const shown = lines.join("\n")
  return shown.length < text.length ? `${shown}…` : shown
}
