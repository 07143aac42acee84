import type { IconComponent } from "../../../../base/design-system/index.ts"

/** An icon in the frame of 28 px that compact rows have. */
export function ChatInputListItemGlyph({ icon: Icon }: { readonly icon: IconComponent }) {
  return (
    <span className="grid size-7 shrink-0 place-items-center rounded-control bg-muted text-muted">
      <Icon aria-hidden size={16} />
    </span>
  )
}
