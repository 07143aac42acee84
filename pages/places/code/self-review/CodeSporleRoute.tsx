import { SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { SporlePage } from "./SporlePage.tsx"
import { useCanUseSporle } from "./useCanUseSporle.ts"
import { useSporle } from "./useSporle.ts"

/** The self-review, for those who may use it. Only the desktop does it. */
export function CodeSporleRoute() {
  const canUseSporle = useCanUseSporle()
  const sporle = useSporle()
  return canUseSporle && sporle ? <SporlePage {...sporle} /> : <SurfaceRouteNotFound />
}
