import type { LlmUIComponent } from "#shared/generated-ui/index.ts"
import { IconSquareLayoutGrid5 } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { PartCard } from "../parts/PartCard.tsx"

/** An interface that the answer has made. */
export function RenderUi({ component }: { readonly component: LlmUIComponent }) {
  const t = useTranslations("Chat.message")
  return <PartCard icon={IconSquareLayoutGrid5} title={component.name} detail={t("generated_interface")} />
}
