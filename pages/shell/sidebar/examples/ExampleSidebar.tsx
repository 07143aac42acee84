/*
 * Draws a sidebar in the app's shell with an example account, keybindings and navigation. Moves
 * and links write to place, which the provider reads, so following a link changes where the
 * example is. There is one place for the whole module: examples share it, and it stays where the
 * last move left it.
 */
import type { ReactNode } from "react"
import {
  SivoAppShellLayout,
  SivoAppShellSidebarContent
} from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { WorkSidebarContent } from "../lazyContent.ts"

/** Where the window is. */
export const place = createAppNavigationLocationStore({ pathname: "/work", queryString: "" })

/**
 * Each move clears the query string. Push and replace both come here, so an example cannot tell
 * them apart.
 */
const go = (pathname: string): void => place.setState({ pathname, queryString: "" })
const movement = { push: go, replace: go, prefetch: () => {} }
/**
 * The links are built on the same movement, so following one also ends in place.
 */
const actions = { ...movement, ...createAppLinks(movement) }

/** Somebody is signed in, and looks at a sidebar beside an empty page. */
export const ExampleShell = ({ children }: { readonly children: ReactNode }) => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <AppNavigationProvider store={place} actions={actions}>
        <SivoAppShellLayout>
          <SivoAppShellSidebarContent>{children}</SivoAppShellSidebarContent>
          page
        </SivoAppShellLayout>
      </AppNavigationProvider>
    </SivoKeybindingProvider>
  </ExampleAccount>
)

/** The sidebar of the work surface. `answerChatService` tells what stands in it. */
export const ExampleSidebar = () => (
  <ExampleShell>
    <WorkSidebarContent hideNewChat={false} newChatMotionLayoutId="new-chat" session={aSession()} />
  </ExampleShell>
)
