/*
 * Mounts an inbox whose one source is what projects ask and tell, fed by the canned answers it is
 * given. WithProjectSource passes its sources through a render function to the shell, and the
 * toaster stands beside the page to show the toasts that a failed answer raises.
 */
import { SivoInternalToaster } from "../../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../../base/keybindings/index.ts"
import { InboxShell, useInboxCopy, type InboxSource } from "../../../../parts/inbox/index.ts"
import type { BotAnswers } from "../../../procedures/examples/ExampleBots.tsx"
import { ExampleProjects } from "../../../projects/examples/ExampleProjects.tsx"
import { WithProjectSource } from "../useProjectInboxSource.tsx"

export interface ExampleProjectInboxProps {
  readonly answers: BotAnswers
  /**
   * Has the form that the source gives its keys, such as "projects ask buoys".
   */
  readonly openKey?: string | null
  readonly onMove?: (href: string) => void
}

/** An inbox with projects alone. */
export const ExampleProjectInbox = ({
  answers,
  openKey = null,
  ...movement
}: ExampleProjectInboxProps) => (
  <SivoKeybindingProvider>
    <ExampleProjects answers={answers} {...movement}>
      <div className="flex h-dvh flex-col bg-default">
        <WithProjectSource>
          {(sources) => <Inbox sources={sources} openKey={openKey} />}
        </WithProjectSource>
      </div>
      <SivoInternalToaster />
    </ExampleProjects>
  </SivoKeybindingProvider>
)

interface InboxProps {
  readonly sources: readonly InboxSource[]
  readonly openKey: string | null
}

/**
 * A component of its own, because useInboxCopy is a hook.
 */
const Inbox = ({ sources, openKey }: InboxProps) => (
  <InboxShell sources={sources} copy={useInboxCopy()} openKey={openKey} />
)
