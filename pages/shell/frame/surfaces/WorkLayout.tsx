/*
 * Puts a surface's pages into SurfaceLayout, with an introduction mounted after them. Its code is
 * imported when it first renders, and the null fallback keeps that wait from blanking the page.
 */
import { lazy, Suspense, type ReactNode } from "react"
import type { UserSession } from "#shared/service/session.ts"
import { useSession } from "../../../service/account/index.ts"
import { SurfaceLayout } from "../../../service/routes/index.ts"

/** Everybody sees it once at most. */
const Introduction = lazy(async () => {
  const { ChatWorkUnificationIntroductionController } =
    await import("../../../parts/announcements/index.ts")
  // React's lazy needs a default export, so the named one is wrapped.
  return { default: ChatWorkUnificationIntroductionController }
})

export function WorkLayout({ children }: { readonly children: ReactNode }) {
  // Null without a session, which WorkLayoutChrome accepts.
  const session = useSession()?.session ?? null
  return (
    <SurfaceLayout>
      {children}
      <WorkLayoutChrome session={session} />
    </SurfaceLayout>
  )
}

/** What can open over any of the surface's pages. */
export const WorkLayoutChrome = ({ session }: { readonly session: UserSession | null }) => (
  <Suspense fallback={null}>
    <Introduction session={session} />
  </Suspense>
)
