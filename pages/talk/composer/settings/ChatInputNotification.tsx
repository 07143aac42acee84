/*
 * Shows a composer's notices as a stack of boxes. ChatInputNotifications drops the inactive ones
 * and passes each remaining type on to ChatInputNotification, which picks the colours by it.
 */
import type { ReactNode } from "react"
import { tv } from "../../../base/design-system/index.ts"

/** A notice above the field. */
export interface ChatInputNotice {
  /**
   * Serves as the React key, so it must be unique among the notices shown together.
   */
  readonly id: string
  /** "blocker": the message can't be sent as it is. */
  readonly type: "blocker" | "card-subtle" | "subtle"
  readonly active: boolean
  readonly element: ReactNode
}

/**
 * Returns the notice as it is; the signature has the compiler check a literal where it is written.
 */
export const makeNotification = (notice: ChatInputNotice): ChatInputNotice => notice

const notificationVariants = tv({
  base: "flex items-center gap-2 rounded-control ps-4 pe-2 py-2 text-ui-sm",
  variants: {
    type: {
      blocker: "bg-basic-yellow-subtle text-default",
      "card-subtle": "bg-muted text-muted",
      subtle: "py-1 text-muted"
    }
  }
})

export function ChatInputNotification({
  type,
  children
}: Pick<ChatInputNotice, "type"> & { readonly children: ReactNode }) {
  return <div className={notificationVariants({ type })}>{children}</div>
}

export function ChatInputNotifications({
  notifications
}: {
  readonly notifications: readonly ChatInputNotice[]
}) {
  const active = notifications.filter((notice) => notice.active)
  // The live region stays in place without notices, so that one added later is announced. The
  // padding applies only while it has children.
  return (
    <div aria-live="polite" className="grid gap-1.5 not-empty:pb-1.5">
      {active.map(({ id, type, element }) => (
        <ChatInputNotification key={id} type={type}>
          {element}
        </ChatInputNotification>
      ))}
    </div>
  )
}
