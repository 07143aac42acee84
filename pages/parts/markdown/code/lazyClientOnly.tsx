import { lazy, Suspense, type ComponentType } from "react"
import { useIsHydrated } from "../../../base/design-system/index.ts"

/**
 * A component that is loaded when it is first shown. The fallback stands in for it until then, with the
 * same props; without one nothing does.
 */
export function lazyClientOnly<Props extends object>(
  load: () => Promise<{ readonly default: ComponentType<Props> }>,
  Fallback: ComponentType<Props> = Nothing
): ComponentType<Props> {
  const Loaded = lazy(load) as ComponentType<Props>
  return function ClientOnly(props: Props) {
    const fallback = <Fallback {...props} />
    if (!useIsHydrated()) return fallback
    return (
      <Suspense fallback={fallback}>
        <Loaded {...props} />
      </Suspense>
    )
  }
}

function Nothing(): null {
  return null
}
