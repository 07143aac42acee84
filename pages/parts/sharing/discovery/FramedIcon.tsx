import type { IconComponent } from "../../../base/design-system/index.ts"

/** As large as the initials of a person. */
export function FramedIcon({ icon: Icon }: { readonly icon: IconComponent }) {
  return (
    <span className="grid size-7 shrink-0 place-items-center rounded-control text-muted inset-ring inset-ring-darker">
      <Icon aria-hidden size={16} />
    </span>
  )
}
