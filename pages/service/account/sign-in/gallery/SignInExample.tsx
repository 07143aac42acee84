/*
 * Renders the signed-out screen against a fake runtime, so that a gallery or a test can hold it in
 * any state. A snapshot goes in as a prop, the runtime serves it to subscribers, and commands from
 * the screen go out through onCommand. Nothing answers a command with a new snapshot, so the
 * account state stays as given.
 */
import { useState } from "react"
import type { AuthSnapshot } from "#shared/desktop/account/index.ts"
import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import type { ServerChoiceView } from "#shared/desktop/server/rpc.ts"
import { RpcRuntimeProvider } from "../../../../base/rpc/index.ts"
import { SignedOutSignIn } from "../SignedOutSignIn.tsx"

type AttemptView = NonNullable<AuthSnapshot["attempt"]>
export type FormView = Extract<AttemptView, { readonly status: "form" }>

export const signedOut: AuthSnapshot = {
  status: "signed_out",
  method: "ory",
  view: { status: "dormant" },
  oidc: { status: "dormant" },
  attempt: null,
  sessionEnd: null,
  organizationChoice: { isSwitching: false, organizations: null }
}

/**
 * The extra fields are spread last and so win over the defaults: { isSubmitting: true } gives a
 * form that is busy. The fixed attemptId is the one that tests expect in the commands sent.
 */
export const aForm = (step: FormView["step"], more: Partial<FormView> = {}): AuthSnapshot => ({
  ...signedOut,
  attempt: {
    status: "form",
    attemptId: "attempt",
    step,
    messages: [],
    problem: null,
    isSubmitting: false,
    ...more
  }
})

const ownService: ServerChoiceView = {
  host: "oska.example",
  isOwnService: true,
  isManaged: false,
  isChangeSuggested: false,
  ownServiceURL: "https://oska.example/"
}

export interface SignInExampleProps {
  readonly snapshot: AuthSnapshot
  /** What is different from the service that the app comes with. */
  readonly server?: Partial<ServerChoiceView> | undefined
  readonly onCommand?: (command: unknown) => unknown
}

/** The screen with a main process that stands still. */
export function SignInExample({ snapshot, server, onCommand }: SignInExampleProps) {
  // Built once per mount, so the stores keep their identity between renders of the provider. Props
  // that change later do not reach it; mount anew for another state.
  const [runtime] = useState(() => ({
    command: async (_tag: string, command: unknown) => onCommand?.(command),
    subscription: (tag: string) =>
      standingStore(tag === "server.choice" ? { ...ownService, ...server } : snapshot)
  }))
  return (
    <RpcRuntimeProvider runtime={runtime as never}>
      <SignedOutSignIn />
    </RpcRuntimeProvider>
  )
}

/**
 * The snapshot object is made once, outside getSnapshot, so repeated reads return the same
 * reference and a reader that compares by identity sees no change.
 */
function standingStore<Value>(value: Value): SubscriptionStore<Value> {
  const snapshot = { status: "ready", value, stale: false } as const
  return { getSnapshot: () => snapshot, subscribe: () => () => {}, ready: async () => {} }
}
