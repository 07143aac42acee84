import type { Locator, Page } from "playwright"

/** The sign-in screen, as somebody uses it who knows only what it says. */
export class SignInScreen {
  readonly #page: Page

  constructor(page: Page) {
    this.#page = page
  }

  isShown(): Promise<boolean> {
    return this.#screen.isVisible()
  }

  /** Fills the fields, by their labels, and presses the button. */
  async send(button: string, fields: Readonly<Record<string, string>>): Promise<void> {
    for (const [label, value] of Object.entries(fields)) {
      await this.#page.getByLabel(label, { exact: true }).fill(value)
    }
    await this.#page.getByRole("button", { name: button, exact: true }).click()
  }

  /** The code that the service's stand-in tells. */
  async code(kind: "code" | "backup code" = "code"): Promise<string> {
    const pattern = kind === "code" ? /Your code is (\w+)/ : /backup code, (\w+)/
    return (await this.#told(pattern))[1]!
  }

  /** Signs in as the person whom the screen itself suggests. */
  async signIn(): Promise<void> {
    const [, email = "", password = ""] = await this.#told(/as (\S+) with the password “(.+)”/)
    await this.send("Continue", { "Work e-mail": email })
    await this.send("Sign in", { Password: password })
    await this.isLeft()
  }

  /** Signs in as the other person whom the service knows from the beginning. */
  async signInAsColleague(): Promise<void> {
    await this.send("Continue", { "Work e-mail": "idris@northgate.example" })
    await this.send("Sign in", { Password: "night school" })
    await this.send("Verify", { Code: await this.code() })
    await this.isLeft()
  }

  /** Settles when somebody is signed in. */
  async isLeft(): Promise<void> {
    await this.#screen.waitFor({ state: "detached" })
  }

  get #screen(): Locator {
    return this.#page.getByRole("main", { name: "Sign in" })
  }

  async #told(pattern: RegExp): Promise<RegExpExecArray> {
    const text = await this.#page.getByText(pattern).innerText()
    return pattern.exec(text)!
  }
}
