import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { TASKS_PATH } from "../../../parts/schedules/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../../service/navigation/examples/ExampleNavigation.tsx"

/** What stands around the pages of tasks. */
export const ExampleTasks = ({ children, ...props }: ExampleNavigationProps) => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <ExampleNavigation pathname={TASKS_PATH} {...props}>
        {children}
        <SivoInternalToaster />
      </ExampleNavigation>
    </SivoKeybindingProvider>
  </ExampleAccount>
)
