import { cn, IconCloud } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Marks a project that the cloud keeps. */
export const CloudProjectIcon = ({ className }: { readonly className?: string | undefined }) => (
  <IconCloud
    role="img"
    size={16}
    aria-label={useTranslations("Code")("cloud_project")}
    className={cn("shrink-0 text-muted", className)}
  />
)
