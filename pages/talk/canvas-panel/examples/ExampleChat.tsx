/*
 * Puts a canvas panel into the providers of a chat, with an example account and a host that has
 * only a few fields. The document to open goes into the shared canvas context through a component
 * that draws nothing, and which therefore has to stand inside the canvas provider.
 */
import { useEffect, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ChatInputProvider } from "../../composer/index.ts"
import { TalkHostContext, type TalkHost } from "../../host/index.ts"
import { CanvaProvider, useCanvaContext } from "../../open-canvas/index.ts"
import { Canva } from "../lateCanva.ts"

export interface ExampleChatProps {
  readonly chatId: string
  /** Some of a `HostConversation`. */
  readonly conversation?: object
  /** The document that is open from the start. */
  readonly opened?: CanvasRecord
  /** Stands where the conversation would. */
  readonly children?: ReactNode
}

/**
 * Has no messages and never calls a subscriber. It is made once, so the default conversation is
 * the same object at each render.
 */
const silent = { messages: [], subscribe: () => () => {}, getState: () => ({}) }

/** A chat that is nothing but the document beside it. */
export function ExampleChat({ chatId, conversation = silent, opened, children }: ExampleChatProps) {
  // The cast skips the type check: any other field of the host is undefined here.
  const host = { chatId, isReadOnly: false, conversation } as unknown as TalkHost
  return (
    <ExampleAccount>
      <TalkHostContext value={host}>
        <ChatInputProvider>
          <CanvaProvider>
            <div className="relative flex h-150">
              <div className="min-w-0 flex-1">{children}</div>
              {opened && <Opened canva={opened} />}
              <Canva />
            </div>
          </CanvaProvider>
        </ChatInputProvider>
      </TalkHostContext>
    </ExampleAccount>
  )
}

function Opened({ canva }: { readonly canva: CanvasRecord }) {
  const { setOpenCanva } = useCanvaContext()
  // Runs again for another record object, so a caller that makes a new one at each render opens it
  // each time.
  useEffect(() => setOpenCanva(canva), [canva, setOpenCanva])
  return null
}
