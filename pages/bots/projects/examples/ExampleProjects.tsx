/*
 * Surrounds its children with what project pages need, so that they can be shown with example
 * answers. The session and the search for members are answered here, the bots' calls from
 * `answers`, and a push to another page only reaches `onMove`. The providers nest from the account
 * through navigation and bots to the projects, so the inner ones can use the outer.
 */
import { useState, type ReactNode } from "react"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { ExampleBots, type BotAnswers } from "../../procedures/examples/ExampleBots.tsx"
import { BotProjectsProvider } from "../client/BotProjectsProvider.tsx"

interface ExampleProjectsProps {
  readonly answers: BotAnswers
  /** Of the organization's directory. */
  readonly people?: readonly { readonly uuid: string; readonly name: string }[]
  /** Hears which page is asked for. */
  readonly onMove?: (href: string) => void
  readonly children: ReactNode
}

const nobody: readonly never[] = []
const stay = () => {}

/** Somebody who shares projects with others. */
export function ExampleProjects({
  answers,
  people = nobody,
  onMove = stay,
  children
}: ExampleProjectsProps) {
  // Runs in the first render, before the children do, so the answers are there for their first
  // reads. It also keeps the `people` and `onMove` of that render: later ones have no effect.
  const [{ store, actions }] = useState(() => {
    answerService({
      "user.session": () => aSession(),
      "organization.searchMembers": ({ search }: { readonly search: string }) => ({
        members: people
          .filter(({ name }) => name.toLowerCase().includes(search.toLowerCase()))
          .map(({ uuid, name }) => ({ uuid, name, email: null }))
      })
    })
    const movement = { push: onMove, replace: stay, prefetch: stay }
    return {
      store: createAppNavigationLocationStore({ pathname: "/", queryString: "" }),
      actions: { ...movement, ...createAppLinks(movement) }
    }
  })
  return (
    <ExampleAccount>
      <AppNavigationProvider store={store} actions={actions}>
        <ExampleBots answers={answers}>
          <BotProjectsProvider>{children}</BotProjectsProvider>
        </ExampleBots>
      </AppNavigationProvider>
    </ExampleAccount>
  )
}
