/*
 * Places an icon before or after a button's text. Both parts take the button's styles from its
 * context and apply the same icon slot, so they follow the variant; children passed instead of an
 * icon are returned untouched.
 */
import type { ReactNode } from "react"
import type { IconComponent } from "../icons/IconComponent.ts"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { ButtonContext } from "./ButtonContext.ts"

/** Either an icon that takes the button's look, or children that bring their own. */
export type SivoButtonIconProps =
  | { readonly icon: IconComponent; readonly className?: string | undefined }
  | { readonly icon?: undefined; readonly children?: ReactNode }

export function SivoButtonLeadIcon(props: SivoButtonIconProps) {
  // Read before the branch below, so that even the form with children throws outside a button.
  const { styles } = useRequiredContext(
    ButtonContext,
    "SivoButtonLeadIcon must be used within a Button"
  )
  if (!props.icon) return props.children
  const Icon = props.icon
  // While the button is busy its loader stands here.
  const className = styles.asideIcon({
    className: ["group-aria-busy/button:hidden", props.className]
  })
  return <Icon className={className} {...getDesignSystemInspectorAttrs("ButtonLeadIcon")} />
}

export function SivoButtonTailIcon(props: SivoButtonIconProps) {
  const { styles } = useRequiredContext(
    ButtonContext,
    "SivoButtonTailIcon must be used within a Button"
  )
  if (!props.icon) return props.children
  const Icon = props.icon
  // Smaller than the lead icon and drawn towards the edge. It has no class that hides it while the
  // button is busy, so it stays beside the loader.
  return (
    <Icon
      className={styles.asideIcon({ className: ["-me-0.75 size-3.5", props.className] })}
      {...getDesignSystemInspectorAttrs("ButtonTailIcon")}
    />
  )
}
