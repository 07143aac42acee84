/*
 * Wraps children in the shared query client, a signed-in session and a Suspense boundary. Since
 * the client is the one that `answerService` fills in for, answers must be installed before this
 * mounts.
 */
import { QueryClientProvider } from "@tanstack/react-query"
import { Suspense, type ReactNode } from "react"
import { queryClient } from "../../query/index.ts"
import { SessionProvider } from "../session/SessionProvider.tsx"

export interface ExampleAccountProps {
  readonly logout?: () => Promise<void>
  readonly children: ReactNode
}

/**
 * Signing out succeeds and changes nothing.
 */
const stay = async (): Promise<void> => {}

/** Somebody is signed in. What the service answers is told to `answerService`. */
export function ExampleAccount({ logout = stay, children }: ExampleAccountProps) {
  return (
    <QueryClientProvider client={queryClient}>
      <SessionProvider isAuthenticated logout={logout}>
        <Suspense fallback={null}>{children}</Suspense>
      </SessionProvider>
    </QueryClientProvider>
  )
}
