import { SivoBadge } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Says that a bot leads the project, unless its name says so already. */
export function LeadTag({ name }: { readonly name: string }) {
  const tag = useTranslations("Bots.room.lead")("tag")
  return name.trim().toLowerCase() === tag.toLowerCase() ? null : <SivoBadge>{tag}</SivoBadge>
}
