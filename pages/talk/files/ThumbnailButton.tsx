import { cn, SivoButton, type SivoButtonProps } from "../../base/design-system/index.ts"

/** A small button over a picture. It is dark in every theme, to be seen on any picture. */
export function ThumbnailButton({ className, ...buttonProps }: SivoButtonProps) {
  return (
    <SivoButton
      data-theme="dark"
      size="xs"
      variant="ghost"
      mode="icon-only"
      {...buttonProps}
      className={cn("bg-default/75 text-default hover:bg-default", className)}
    />
  )
}
