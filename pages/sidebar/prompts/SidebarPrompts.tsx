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
import { useSivoStableCallback } from "../../design-system/index.ts"
import { choosePrompt, type PromptChoice } from "./choosePrompt.ts"
import type { SidebarPrompt, SidebarPromptProps } from "./createSidebarPromptsRegistry.ts"
import { writePromptStatus } from "./promptRecords.ts"

type CurrentPrompt = Pick<SidebarPrompt<never>, "id" | "scope" | "load">

type PromptState =
  | { readonly status: "choosing" | "none" }
  | { readonly status: "shown"; readonly currentPrompt: CurrentPrompt }

interface SidebarPromptsState {
  readonly state: PromptState
  readonly getPromptComponent: (prompt: CurrentPrompt) => ComponentType<SidebarPromptProps>
  readonly dismiss: () => void
}

const SidebarPromptsContext = createContext<SidebarPromptsState | null>(null)

export function useSidebarPromptsContext(): SidebarPromptsState {
  const prompts = useContext(SidebarPromptsContext)
  if (!prompts) throw new Error("Prompts must stand within a SidebarPromptsContextProvider")
  return prompts
}

/** The sidebar's place for something that it offers to the user: one thing at a time. */
export const SidebarPrompts = <Context,>(choice: PromptChoice<Context>) => (
  <SidebarPromptsContextProvider {...choice}>
    <ActiveSidebarPrompt />
  </SidebarPromptsContextProvider>
)

export function SidebarPromptsContextProvider<Context>({
  children,
  ...choice
}: PromptChoice<Context> & { readonly children: ReactNode }) {
  const { registry, storageIdentity } = choice
  const [state, setState] = useState<PromptState>({ status: "choosing" })
  const choose = useSivoStableCallback(() => choosePrompt(choice))
  useEffect(() => {
    let isCurrent = true
    void choose().then((currentPrompt) => {
      if (isCurrent)
        setState(currentPrompt ? { status: "shown", currentPrompt } : { status: "none" })
    })
    return () => {
      isCurrent = false
    }
  }, [choose, registry, storageIdentity])

  const prompts = useMemo<SidebarPromptsState>(() => {
    const components = new Map<string, ComponentType<SidebarPromptProps>>()
    return {
      state,
      getPromptComponent({ id, load }) {
        const component = components.get(id) ?? lazy(load)
        components.set(id, component)
        return component
      },
      dismiss() {
        if (state.status !== "shown") return
        const { id, scope } = state.currentPrompt
        writePromptStatus({ registryId: registry.id, scope, storageIdentity }, id, "dismissed")
        // The next one waits for another day: whoever closes one thing wants no other in its place.
        setState({ status: "none" })
      }
    }
  }, [state, registry, storageIdentity])
  return <SidebarPromptsContext value={prompts}>{children}</SidebarPromptsContext>
}

export function ActiveSidebarPrompt() {
  const { state, getPromptComponent, dismiss } = useSidebarPromptsContext()
  if (state.status !== "shown") return null
  const Prompt = getPromptComponent(state.currentPrompt)
  return (
    <Suspense fallback={null}>
      <Prompt onDismiss={dismiss} />
    </Suspense>
  )
}
