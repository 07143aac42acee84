/*
 * Hands a component definition to its renderer inside a boundary that is given the component's
 * name.
 */
import type { LlmUIComponent } from "#shared/records/generated-ui/index.ts"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { InterfaceBoundary } from "../generated-interface/InterfaceBoundary.tsx"

/** An interface that the answer has made. */
export function RenderUi({ component }: { readonly component: LlmUIComponent }) {
  return (
    <InterfaceBoundary source={component.name}>
      <AppLlmRenderer definition={component} />
    </InterfaceBoundary>
  )
}

/**
 * The renderer's module is imported inside the function, so it is fetched when that runs and not
 * together with this module.
 */
const AppLlmRenderer = createLateComponent(
  async () => (await import("../generated-interface/AppLlmRenderer.tsx")).AppLlmRenderer
)
