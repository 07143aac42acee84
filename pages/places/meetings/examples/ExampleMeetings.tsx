import { useEffect, useState } from "react"
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { aMainProcess } from "../../settings/gallery/aMainProcess.ts"

interface ExampleMeetingsProps extends ExampleNavigationProps {
  readonly main?: ReturnType<typeof aMainProcess>
  /** What this computer still has to save. */
  readonly saveStates?: readonly MeetingSaveState[]
}

const nothingToSave: readonly MeetingSaveState[] = []

/** What stands around the pages of meetings. */
export function ExampleMeetings({
  main: given,
  saveStates = nothingToSave,
  children,
  ...navigation
}: ExampleMeetingsProps) {
  // Made once and kept for the life of the component, so the runtime doesn't change between
  // renders. A different `main` given later has no effect.
  const [main] = useState(() => given ?? aMainProcess())
  return (
    <ExampleAccount>
      <RpcRuntimeProvider runtime={main.runtime}>
        <SivoKeybindingProvider>
          <ExampleNavigation pathname="/work/meetings" {...navigation}>
            <div className="flex h-dvh flex-col">{children}</div>
            <Recorder tell={() => main.tell("recording.events", { saveStates })} />
            <SivoInternalToaster />
          </ExampleNavigation>
        </SivoKeybindingProvider>
      </RpcRuntimeProvider>
    </ExampleAccount>
  )
}

/** Speaks when the page listens. */
function Recorder({ tell }: { readonly tell: () => void }) {
  // Without a dependency list this runs after each render, so new save states are told again.
  // React runs effects of earlier siblings first, so a page mounted in the same commit has run its
  // own before this one speaks.
  useEffect(tell)
  return null
}
