import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../../service/navigation/examples/ExampleNavigation.tsx"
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
