import { useEffect, useState, type ComponentType, type ReactNode } from "react"

export interface LateComponent<Props> {
  (props: Props): ReactNode
  /** Brings the scripts before the component is shown. */
  readonly preload: () => Promise<void>
}

/**
 * A component whose scripts come on their own, when they are needed or asked for. It is drawn as soon as
 * they are there: `lazy` would hold it back for a while whenever another placeholder has just gone.
 */
export function createLateComponent<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  Placeholder?: ComponentType<Props>
): LateComponent<Props> {
  let loaded: { readonly Component: ComponentType<Props> } | null = null
  let loading: Promise<void> | null = null

  const loadOnce = async (): Promise<void> => {
    try {
      loaded = { Component: await load() }
    } catch (error) {
      // The next one who asks tries again.
      loading = null
      throw error
    }
  }
  const preload = (): Promise<void> => (loading ??= loadOnce())

  function LateComponent(props: Props) {
    const [shown, setShown] = useState(() => loaded)
    useEffect(() => {
      if (shown) return
      const fail = (error: unknown): void =>
        setShown(() => {
          throw error
        })
      preload().then(() => setShown(loaded), fail)
    }, [shown])
    if (shown) return <shown.Component {...props} />
    return Placeholder ? <Placeholder {...props} /> : null
  }

  return Object.assign(LateComponent, { preload })
}
