import type { ToasterProps } from "sonner"
import { createLateComponent } from "../loading/createLateComponent.tsx"

/** Shows the toasts of the page. Stands once in it, inside the `SivoProvider`. */
export const SivoInternalToaster = createLateComponent<ToasterProps>(
  async () => (await import("./PlatformToaster.tsx")).PlatformToaster
)
