/*
 * Offers the user at most one prompt at a time and remembers when it is dismissed. The provider
 * asks `choosePrompt` once it is mounted, keeps the answer as state and shares it through a
 * context with the component that draws it. The state goes from "choosing" to "shown" or "none",
 * and from "shown" to "none" on dismissal.
 */
import {
  createContext,
  lazy,
  Suspense,
  useContext,
  useEffect,
  useMemo,
  useState,
  type ComponentType,
  type ReactNode
} from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { choosePrompt, type PromptChoice } from "./choosePrompt.ts"
import type { SidebarPromptProps } from "./createSidebarPromptsRegistry.ts"
import { writePromptStatus } from "./promptRecords.ts"

interface CurrentPrompt {
  readonly id: string
  readonly scope: string
  readonly Component: ComponentType<SidebarPromptProps>
}

type PromptState =
  | { readonly status: "choosing" | "none" }
  | { readonly status: "shown"; readonly currentPrompt: CurrentPrompt }

interface SidebarPromptsState {
  readonly state: PromptState
  readonly dismiss: () => void
}

/**
 * The null default lets the hook tell a missing provider from one that has nothing to show.
 */
const SidebarPromptsContext = createContext<SidebarPromptsState | null>(null)

export function useSidebarPromptsContext(): SidebarPromptsState {
  const prompts = useContext(SidebarPromptsContext)
  if (!prompts) throw new Error("Prompts must stand within a SidebarPromptsContextProvider")
  return prompts
}

/** The sidebar's place for something that it offers to the user: one thing at a time. */
export const SidebarPrompts = <Context,>(choice: PromptChoice<Context>) => (
  <SidebarPromptsContextProvider
    key={`${choice.registry.id} ${choice.storageIdentity}`}
    {...choice}
  >
    <ActiveSidebarPrompt />
  </SidebarPromptsContextProvider>
)

/**
 * Its key holds the registry and the identity, so a change of either mounts it afresh, and no
 * prompt chosen for one user stays for the next.
 */
function SidebarPromptsContextProvider<Context>({
  children,
  ...choice
}: PromptChoice<Context> & { readonly children: ReactNode }) {
  const { registry, storageIdentity } = choice
  const [state, setState] = useState<PromptState>({ status: "choosing" })
  // `lazy` is called here, once for a choice, and its result is kept in the state. Called while
  // drawing, it would give a new component each time, which React would mount anew.
  const choose = useSivoStableCallback(async (): Promise<PromptState> => {
    const prompt = await choosePrompt(choice)
    if (!prompt) return { status: "none" }
    const { id, scope, load } = prompt
    return { status: "shown", currentPrompt: { id, scope, Component: lazy(load) } }
  })
  useEffect(() => {
    // Choosing may take a while. An answer that comes after the cleanup is dropped.
    let isCurrent = true
    const show = async (): Promise<void> => {
      const chosen = await choose()
      if (isCurrent) setState(chosen)
    }
    void show()
    return () => {
      isCurrent = false
    }
  }, [choose])

  const prompts = useMemo<SidebarPromptsState>(
    () => ({
      state,
      dismiss() {
        if (state.status !== "shown") return
        const { id, scope } = state.currentPrompt
        // Registry, scope and identity have to be the same as those `choosePrompt` reads with, or
        // the prompt would come back.
        writePromptStatus({ registryId: registry.id, scope, storageIdentity }, id, "dismissed")
        // The next one waits for another day: whoever closes one thing wants no other in its place.
        setState({ status: "none" })
      }
    }),
    [state, registry, storageIdentity]
  )
  return <SidebarPromptsContext value={prompts}>{children}</SidebarPromptsContext>
}

function ActiveSidebarPrompt() {
  const { state, dismiss } = useSidebarPromptsContext()
  // Nothing holds the place while the choice is still open, just as when no prompt applies.
  if (state.status !== "shown") return null
  const { Component } = state.currentPrompt
  return (
    <Suspense fallback={null}>
      <Component onDismiss={dismiss} />
    </Suspense>
  )
}
