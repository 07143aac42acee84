import { SivoTypographyP } from "../design-system/index.ts"

export interface DirectoryFileEditorPlaceholderProps {
  readonly title: string
  readonly description: string
}

/** Stands where there is no content to show. */
export function DirectoryFileEditorPlaceholder({
  title,
  description
}: DirectoryFileEditorPlaceholderProps) {
  return (
    <div className="flex h-full min-h-40 items-center justify-center p-4">
      <div className="flex max-w-70 min-w-0 flex-col gap-1 text-center wrap-anywhere">
        <SivoTypographyP size="sm" className="font-medium">
          {title}
        </SivoTypographyP>
        <SivoTypographyP size="sm" variant="muted">
          {description}
        </SivoTypographyP>
      </div>
    </div>
  )
}
