/*
 * Stands in for the signed-in window in examples and tests. It answers the service's calls from a
 * short description of an account, then wraps the children in the account, the keybindings and the
 * navigation. Navigation works on a store in memory: the actions write the place into it, and
 * `address` lets a test move or read it. That store belongs to the module, so the place outlasts a
 * single mount.
 */
import { useState, type ReactNode } from "react"
import type { UserSession } from "#shared/service/session.ts"
import type { ServiceSettings } from "#shared/service/settings.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppNavigationLocationStore,
  type AppNavigationActions
} from "../../../service/navigation/index.ts"

export interface SignedInAccount {
  readonly session?: UserSession
  /** Whether the chats have been merged into work. */
  readonly isMigrated?: boolean
  /** Settings that the organization has switched off. */
  readonly off?: readonly (keyof ServiceSettings)[]
}

interface ExampleWindowProps {
  readonly account?: SignedInAccount | undefined
  readonly children: ReactNode
}

/** All that stands around the app's pages once somebody is signed in, without a router. */
export function ExampleWindow({ account, children }: ExampleWindowProps) {
  // The initializer runs during the first rendering, before any child is drawn, so the answers are
  // ready when the children ask. A later change of `account` has no effect on a mounted window.
  useState(() => answerAccount(account))
  return (
    <ExampleAccount>
      <SivoKeybindingProvider>
        <AppNavigationProvider store={location} actions={actions}>
          {children}
        </AppNavigationProvider>
      </SivoKeybindingProvider>
    </ExampleAccount>
  )
}

/**
 * Only names in this list are read from `off`. With `off` as ["codeTabEnabled"], that setting is
 * answered with false and the other three with true.
 */
const switches = [
  "chatTabEnabled",
  "codeTabEnabled",
  "workTabEnabled",
  "workAccessEnabled"
] as const

/**
 * The empty default lets a window without an account pass undefined: it gets the example session,
 * unmerged chats and every switch on.
 */
function answerAccount({
  session = aSession(),
  isMigrated = false,
  off = []
}: SignedInAccount = {}): void {
  answerService({
    "user.session": () => session,
    "settings.get": () => ({
      ...Object.fromEntries(switches.map((name) => [name, { value: !off.includes(name) }])),
      appName: { value: null },
      customLogo: { value: null }
    }),
    "client.env": () => aClientEnv(),
    "chatWork.isMigrated": () => isMigrated
  })
}

/** Where the window is. */
const location = createAppNavigationLocationStore({ pathname: "/work", queryString: "" })

/**
 * "/work?day=1" becomes the pathname "/work" and the query string "day=1", without the question
 * mark. An address without a query gets an empty string.
 */
const go = (href: string): void => {
  const [pathname = "", queryString = ""] = href.split("?")
  location.setState({ pathname, queryString })
}

/**
 * There is no history here, so push and replace do the same. Link draws a plain anchor, and a
 * ButtonLink draws nothing.
 */
const actions: AppNavigationActions = {
  push: go,
  replace: go,
  prefetch: () => {},
  Link: (props) => <a {...props}>{props.children}</a>,
  ButtonLink: () => null
}

export const address = {
  go,
  // Puts back the question mark that `go` took away, and leaves it out when there is no query.
  read(): string {
    const { pathname, queryString } = location.getState()
    return queryString ? `${pathname}?${queryString}` : pathname
  }
}
