import { useDesktop } from "../../../base/desktop-api/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { CodeHome } from "./CodeHome.tsx"

/** The first page of the code surface. */
export const CodeHomePage = () => (
  <ChatInputProvider>
    <CodeHome chooseFolder={useDesktop().desktopApi?.chooseProjectFolder ?? null} />
  </ChatInputProvider>
)
