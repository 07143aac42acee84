/*
 * Draws an interface from its definition inside an error boundary, so an error while rendering
 * shows an alert in its place. A component that the renderer does not know becomes a card with its
 * name.
 */
import { CatchBoundary } from "@tanstack/react-router"
import type { LlmUIComponent } from "#shared/generated-ui/index.ts"
import { IconSquareLayoutGrid5, SivoAlert } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { createLlmRenderer } from "../generated-interface/createLlmRenderer.tsx"
import { PartCard } from "../parts/PartCard.tsx"

/** An interface that the answer has made. What fails in it stays in it. */
export function RenderUi({ component }: { readonly component: LlmUIComponent }) {
  // The name is the reset key. After an error, a definition with another name is tried again,
  // while one with the same name keeps the alert.
  return (
    <CatchBoundary getResetKey={() => component.name} errorComponent={RenderUiError}>
      <Interface definition={component} />
    </CatchBoundary>
  )
}

/**
 * Made once for the module, as a new component type on each render would make React mount
 * everything beneath it again.
 */
const Interface = createLlmRenderer({
  components: {},
  onUnknownComponent: ({ name }) => <UnknownInterface name={name} />
})

function UnknownInterface({ name }: { readonly name: string }) {
  const t = useTranslations("Chat.message")
  return <PartCard icon={IconSquareLayoutGrid5} title={name} detail={t("generated_interface")} />
}

function RenderUiError() {
  const t = useTranslations("Chat")
  return <SivoAlert status="danger" title={t("renderUiError")} />
}
