import { useAppNavigationContext, type AppLinkProps } from "../AppNavigationProvider.tsx"

/** A link to another page of the app. */
export function AppLink(props: AppLinkProps) {
  const { Link } = useAppNavigationContext().actions
  return <Link {...props} />
}
