/*
 * Prepares and draws the code sidebar for examples. Questions about the account, its flags and the
 * settings get fixed answers from answerForCodeSidebar, while code procedures go to the service
 * passed to ExampleCodeSidebar. Drawing does not register the answers, so a caller does that
 * itself.
 */
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import {
  ExampleCodeAccess,
  type ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { CodeSidebarContent } from "../lazyContent.ts"
import { ExampleShell } from "./ExampleSidebar.tsx"

/** Somebody who may code is signed in. */
export function answerForCodeSidebar({ hasAgents = false } = {}): void {
  // Only the flags are replaced: the organization's other fields stay as aSession gives them, and
  // any flags that it had are dropped.
  const { organization } = aSession()
  const featureFlags = { agents_catalog: hasAgents }
  answerService({
    "user.session": () => aSession({ organization: { ...organization, featureFlags } }),
    "client.env": () => aClientEnv(),
    "chatWork.isMigrated": () => false,
    "settings.get": () => ({
      appName: { value: null },
      customLogo: { value: null },
      chatTabEnabled: { value: true },
      workTabEnabled: { value: true },
      workAccessEnabled: { value: true },
      codeTabEnabled: { value: true },
      oskaCodeWebEnabled: { value: true }
    })
  })
}

interface ExampleCodeSidebarProps {
  readonly service: ExampleCodeService
}

/** The sidebar of the code surface beside an empty page. */
export const ExampleCodeSidebar = ({ service }: ExampleCodeSidebarProps) => (
  <ExampleShell>
    <ExampleCodeAccess service={service}>
      <CodeSidebarContent />
    </ExampleCodeAccess>
  </ExampleShell>
)
