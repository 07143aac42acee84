import { Direction, Portal } from "radix-ui"
import { Toaster, type ToasterProps } from "sonner"
import { useSivoTheme } from "../provider/theme.ts"
import "./toaster.css"

/** Shows the toasts of the page. Stands once in it, inside the `SivoProvider`. */
export function SivoInternalToaster(props: ToasterProps) {
  const { theme } = useSivoTheme()
  const dir = Direction.useDirection()
  // Beside the page and not in it: so toasts stay over the dialogs that open there.
  return (
    <Portal.Root>
      <Toaster
        theme={theme}
        dir={dir}
        position={dir === "rtl" ? "bottom-left" : "bottom-right"}
        className="toaster group !border-none !bg-none"
        toastOptions={{
          classNames: {
            toast: "shadow-lg bg-none p-0 rounded-[var(--radius-card-md)]",
            description: "group-[.toast]:text-muted",
            actionButton: "group-[.toast]:bg-state-brand group-[.toast]:text-inverted-default",
            cancelButton: "group-[.toast]:bg-muted group-[.toast]:text-muted"
          }
        }}
        {...props}
      />
    </Portal.Root>
  )
}
