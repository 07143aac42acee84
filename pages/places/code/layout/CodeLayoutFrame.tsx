/*
 * Lays the frame around the pages of coding: two nested providers hold what the pages share, and
 * within them a column stacks the helpers, the navigation bar and the page itself.
 * `AppOpenedTracker` and `CodeReconnectRefresh` draw nothing and stand here for their effects,
 * which so last as long as the frame and not just as long as one page. `CodeSurfaceProviders` is
 * exported by itself for a surface that needs the shared state without the bar and the helpers.
 */
import type { ReactNode } from "react"
import { NewSessionExchangeProvider } from "../../../coding/composer/index.ts"
import { FollowCodeConnection } from "../../../coding/session/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { KonamiMatrixEasterEgg } from "../easter-egg/KonamiMatrixEasterEgg.tsx"
import { SendUnsavedInstructions } from "../project-page/instructions/SendUnsavedInstructions.tsx"
import { AppOpenedTracker } from "./AppOpenedTracker.tsx"
import { CodeNavigationBar } from "./CodeNavigationBar.tsx"
import { CodeReconnectRefresh } from "./CodeReconnectRefresh.tsx"

interface LayoutProps {
  readonly children: ReactNode
}

/** Around all pages of coding. What they tell each other goes when the user leaves the surface. */
export const CodeLayoutFrame = ({ children }: LayoutProps) => (
  <CodeSurfaceProviders>
    <div className="konami-matrix-easter-egg__content flex min-h-0 w-full flex-1 flex-col">
      <AppOpenedTracker />
      <FollowCodeConnection />
      <CodeReconnectRefresh />
      <SendUnsavedInstructions />
      <CodeNavigationBar />
      <div className="flex min-h-0 w-full flex-1 flex-col">{children}</div>
    </div>
    <KonamiMatrixEasterEgg />
  </CodeSurfaceProviders>
)

/** Bots have the same. */
export const CodeSurfaceProviders = ({ children }: LayoutProps) => (
  <ChatInputProvider>
    <NewSessionExchangeProvider>{children}</NewSessionExchangeProvider>
  </ChatInputProvider>
)
