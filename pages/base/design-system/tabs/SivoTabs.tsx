/*
 * Builds a row of tabs on Radix, with a marker drawn inside the chosen trigger. The root keeps the
 * chosen value and shares it through a context, along with the styles, the label of the list and a
 * ref common to the markers. Panels report through the same context that they exist, and until one
 * does the triggers name no panel.
 */
import { Tabs } from "radix-ui"
import { useControllableState } from "radix-ui/internal"
import {
  createContext,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ComponentProps,
  type RefObject
} from "react"
import type { IndicatorOrigin } from "../indicator/indicatorOrigin.ts"
import { SivoInternalIndicator } from "../indicator/SivoInternalIndicator.tsx"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { tabsVariants } from "./tabsVariants.ts"

const TabsContext = createContext<{
  readonly styles: ReturnType<typeof tabsVariants>
  readonly value: string
  readonly label: string | undefined
  /**
   * One ref for the whole row: the marker unmounts in the old trigger and mounts in the new one,
   * so only something held above both can pass from one to the other.
   */
  readonly lastOrigin: RefObject<IndicatorOrigin | null>
  readonly hasPanels: boolean
  readonly setHasPanels: (hasPanels: boolean) => void
} | null>(null)

export interface SivoTabsProps
  extends ComponentProps<typeof Tabs.Root>, VariantProps<typeof tabsVariants> {}

/** A row of tabs. What they show can stand inside as `SivoTabsContent`, or anywhere else. */
export function SivoTabs({
  variant,
  value: givenValue,
  defaultValue = "",
  onValueChange,
  "aria-label": label,
  ...rootProps
}: SivoTabsProps) {
  // With `value` given the caller decides: a press only calls `onValueChange`, and the tab changes
  // once the prop does. Without it the state lives here.
  const [value, setValue] = useControllableState({
    prop: givenValue,
    defaultProp: defaultValue,
    onChange: onValueChange
  })
  const styles = tabsVariants({ variant })
  const lastOrigin = useRef<IndicatorOrigin>(null)
  const [hasPanels, setHasPanels] = useState(false)
  // `lastOrigin` is not among the dependencies because a ref stays the same object across renders.
  const context = useMemo(
    () => ({ styles, value, label, lastOrigin, hasPanels, setHasPanels }),
    [styles, value, label, hasPanels]
  )
  return (
    <TabsContext value={context}>
      <Tabs.Root {...rootProps} value={value} onValueChange={setValue} />
    </TabsContext>
  )
}

export function SivoTabsList({ className, children }: SivoPartProps) {
  const { styles, label } = useTabs("TabList")
  return (
    <Tabs.List
      aria-label={label}
      className={styles.list({ className })}
      {...getDesignSystemInspectorAttrs("TabsList", { className })}
    >
      {children}
    </Tabs.List>
  )
}

export function SivoTabsTrigger({
  className,
  children,
  ...triggerProps
}: ComponentProps<typeof Tabs.Trigger>) {
  // Radix points each trigger at the id of its panel. Without panels here that id would lead
  // nowhere, so an undefined `aria-controls`, spread after the caller's props, takes it off.
  const { styles, value, lastOrigin, hasPanels } = useTabs("TabsTrigger")
  return (
    <Tabs.Trigger
      {...triggerProps}
      {...(!hasPanels && { "aria-controls": undefined })}
      className={styles.trigger({ className })}
    >
      {triggerProps.value === value && (
        <SivoInternalIndicator lastOrigin={lastOrigin} className={styles.indicator()} />
      )}
      {children}
    </Tabs.Trigger>
  )
}

export function SivoTabsContent(props: ComponentProps<typeof Tabs.Content>) {
  const { setHasPanels } = useTabs("TabsContent")
  // A layout effect, so that the triggers have their `aria-controls` back before the browser
  // paints.
  useLayoutEffect(() => setHasPanels(true), [setHasPanels])
  return <Tabs.Content {...props} />
}

function useTabs(part: string) {
  return useRequiredContext(TabsContext, `${part} must be used within a Tabs component`)
}
