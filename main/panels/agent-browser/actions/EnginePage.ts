import type { PageProtocol } from "#desktop-shell"

/** What a view lends to whoever works on its page for the agent. */
export interface EnginePage {
  /**
   * The desktop shell's own way to the page: no port is open, since whoever found it would have all that
   * the user is signed in to. Null while no browser shows the page.
   */
  readonly connection: () => PageProtocol | null
  readonly isVisible: () => boolean
  /** Of the main frame. */
  readonly isLoading: () => boolean
  /** What happens in the page while `run` goes on is not the user's doing. */
  readonly withAgentInput: <Value>(
    kind: "mouse" | "key",
    run: () => Promise<Value>
  ) => Promise<Value>
  /** The agent's input that is on its way without such a mark. */
  readonly onAgentInput: () => void
}
