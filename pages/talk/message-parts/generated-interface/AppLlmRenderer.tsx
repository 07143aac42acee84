/*
 * Draws a component tree from the app's catalogue, with the host's own links, and puts a card with
 * the component's name where the catalogue has no match.
 */
import type { LlmUIComponent } from "#shared/records/generated-ui/index.ts"
import { IconSquareLayoutGrid5 } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { createLlmComponents } from "../../../parts/generated-interface/index.ts"
import { PartCard } from "../card/PartCard.tsx"
import { createLlmRenderer } from "./createLlmRenderer.tsx"
import { hostLinks } from "./hostLinks.tsx"

/** An interface that an answer holds as a tree of components. */
export function AppLlmRenderer({ definition }: { readonly definition: LlmUIComponent }) {
  return (
    <div className="generated-interface">
      <Interface definition={definition} />
    </div>
  )
}

/**
 * Made once at module level: a renderer made during render would be a new component type each
 * time, and React would remount the tree and lose its state.
 */
const Interface = createLlmRenderer({
  components: createLlmComponents(hostLinks),
  onUnknownComponent: ({ name }) => <UnknownInterface name={name} />
})

function UnknownInterface({ name }: { readonly name: string }) {
  const t = useTranslations("Chat.message")
  return <PartCard icon={IconSquareLayoutGrid5} title={name} detail={t("generated_interface")} />
}
