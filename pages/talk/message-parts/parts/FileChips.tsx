import {
  cn,
  IconFile,
  IconImage,
  IconTable,
  type IconComponent
} from "../../../base/design-system/index.ts"

interface NamedFile {
  readonly name: string
  /** A kind, such as "image", or a MIME type. */
  readonly type?: string | undefined
}

/** The names of files that came with a message. */
export function FileChips({
  files,
  className
}: {
  readonly files: readonly NamedFile[]
  readonly className?: string | undefined
}) {
  if (files.length === 0) return null
  return (
    <ul className={cn("flex flex-wrap gap-1.5", className)}>
      {files.map(({ name, type }, index) => {
        const Icon = iconOf(type)
        return (
          <li
            // Two files may have one name.
            // oxlint-disable-next-line react/no-array-index-key
            key={index}
            className="flex h-7 max-w-full items-center gap-1.5 rounded-control bg-card px-2 text-ui-sm inset-ring inset-ring-default"
          >
            <Icon size={16} aria-hidden className="shrink-0 text-muted" />
            <span title={name} className="truncate">
              {name}
            </span>
          </li>
        )
      })}
    </ul>
  )
}

function iconOf(type = ""): IconComponent {
  if (type.startsWith("image")) return IconImage
  return type === "spreadsheet" ? IconTable : IconFile
}
