import { useRouterState } from "@tanstack/react-router"
import { SurfacePending } from "../../../service/routes/index.ts"
import type { AppRouter } from "./createAppRouter.ts"

/** Covers the page until the router has reached the first one. */
export function AppInitialPending({ router }: { readonly router: AppRouter }) {
  const isLoading = useRouterState({
    router,
    select: ({ resolvedLocation }) => resolvedLocation === undefined
  })
  if (!isLoading) return null
  return (
    <div className="absolute inset-0 z-sticky flex flex-col bg-default">
      <SurfacePending />
    </div>
  )
}
