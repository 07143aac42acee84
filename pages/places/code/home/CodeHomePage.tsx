import { useDesktop } from "../../../base/desktop-api/index.ts"
import { CodeHome } from "./CodeHome.tsx"

/** The first page of the code surface. It stands inside a `ChatInputProvider`, as sessions do. */
export const CodeHomePage = () => (
  <CodeHome chooseFolder={useDesktop().desktopApi?.chooseProjectFolder ?? null} />
)
