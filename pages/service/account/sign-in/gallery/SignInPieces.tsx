/*
 * Lays out the small sign-in pieces together: product marks, the login and sign-up buttons,
 * feature cards and a notice. They share one stub runtime, given by the provider around them.
 */
import { IconBook, IconChatBubble, IconMagnifier } from "../../../../base/design-system/index.ts"
import { RpcRuntimeProvider } from "../../../../base/rpc/index.ts"
import { SpaNotice } from "../../window/SpaNotice.tsx"
import { LoginButton, SignUpButton } from "../AuthButton.tsx"
import { LandingFeatureCard } from "../LandingFeatureCard.tsx"
import { ProductMark } from "../ProductMark.tsx"

/**
 * Takes any command and resolves to undefined, so a press on a button has no effect here. It has
 * no subscription, so a piece that reads a store needs a fuller runtime, like the one in
 * SignInExample.
 */
const runtime = { command: async () => {} }
/**
 * The label doubles as the React key below, so no two entries may share one.
 */
const features = [
  { icon: IconChatBubble, label: "Ask", description: "An answer as it is written." },
  { icon: IconMagnifier, label: "Find", description: "In your files and on the web." },
  { icon: IconBook, label: "Read", description: "With its sources in the margin." }
]

/** What pages show that somebody may see before signing in. */
export function SignInPieces() {
  return (
    <RpcRuntimeProvider runtime={runtime as never}>
      <div className="grid gap-6 p-6">
        <div className="flex items-center gap-3">
          <ProductMark product="chat" />
          <ProductMark product="code" />
          <LoginButton />
          <SignUpButton />
        </div>
        <div className="grid grid-cols-3 gap-3">
          {features.map((feature, index) => (
            <LandingFeatureCard key={feature.label} feature={feature} index={index} />
          ))}
        </div>
        <SpaNotice>Nothing else is here.</SpaNotice>
      </div>
    </RpcRuntimeProvider>
  )
}
