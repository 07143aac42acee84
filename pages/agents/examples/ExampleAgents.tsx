import { ExampleAccount } from "../../account/examples/ExampleAccount.tsx"
import { SivoInternalToaster } from "../../design-system/index.ts"
import { SivoKeybindingProvider } from "../../keybindings/index.ts"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../navigation/examples/ExampleNavigation.tsx"
import { AGENTS_PATH } from "../agentPaths.ts"

/** What stands around the pages of agents. */
export const ExampleAgents = ({ children, ...props }: Omit<ExampleNavigationProps, "pathname">) => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <ExampleNavigation pathname={AGENTS_PATH} {...props}>
        {children}
        <SivoInternalToaster />
      </ExampleNavigation>
    </SivoKeybindingProvider>
  </ExampleAccount>
)
