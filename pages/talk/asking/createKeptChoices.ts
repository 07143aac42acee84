/*
 * Makes an in-memory store that maps the key of a question to what was chosen for it. Components
 * read it through a hook and are told of each `change` and `drop`; an account reset empties it.
 */
import { useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { keepForAccount } from "../../service/account-change/index.ts"

export interface KeptChoices<Choices> {
  readonly get: (question: string) => Choices
  readonly change: (question: string, change: Partial<Choices>) => void
  readonly drop: (question: string) => void
  readonly useChoices: (question: string) => Choices
}

/** What the user has chosen, by question. It outlasts the chat being left and the connection being lost. */
export function createKeptChoices<Choices extends object>(nothing: Choices): KeptChoices<Choices> {
  const kept = new Map<string, Choices>()
  const listeners = new Listeners()

  // Hands out the same `nothing` object each time. `useSyncExternalStore` compares by identity, so
  // a fresh object would make it render without end.
  const get = (question: string): Choices => kept.get(question) ?? nothing
  const subscribe = listeners.subscribe
  const tell = (): void => {
    listeners.tell()
  }

  keepForAccount({ reset: () => kept.clear() })
  return {
    get,
    change(question: string, change: Partial<Choices>): void {
      // Merges one level deep, so a nested record has to be passed whole.
      kept.set(question, { ...get(question), ...change })
      tell()
    },
    drop(question: string): void {
      kept.delete(question)
      tell()
    },
    useChoices: (question: string): Choices => useSyncExternalStore(subscribe, () => get(question))
  }
}
