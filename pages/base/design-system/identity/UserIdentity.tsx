import { IdentityItem, type IdentityItemProps } from "./IdentityItem.tsx"
import { getInitials, getOrganizationInitials } from "./initials.ts"

export interface OrganizationIdentityProps extends Pick<
  IdentityItemProps,
  "className" | "info" | "highlight" | "tooltipOptions" | "size"
> {
  readonly organizationName: string
}

export function OrganizationIdentity({
  organizationName,
  ...itemProps
}: OrganizationIdentityProps) {
  return (
    <IdentityItem
      {...itemProps}
      initials={getOrganizationInitials(organizationName)}
      name={organizationName}
    />
  )
}

export interface UserIdentityProps extends Pick<
  IdentityItemProps,
  "info" | "highlight" | "tooltipOptions" | "size" | "usage"
> {
  /** Whose initials the avatar shows. */
  readonly userName: string
  /** The line beside it: the organization that the user acts for, or the name once more. */
  readonly orgName: string
}

export function UserIdentity({ userName, orgName, ...itemProps }: UserIdentityProps) {
  return <IdentityItem {...itemProps} initials={getInitials(userName)} name={orgName} />
}
