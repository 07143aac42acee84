import { useAppNavigationContext, type AppButtonLinkProps } from "../AppNavigationProvider.tsx"

/** The same, looking like a button. */
export function AppButtonLink(props: AppButtonLinkProps) {
  const { ButtonLink } = useAppNavigationContext().actions
  return <ButtonLink {...props} />
}
