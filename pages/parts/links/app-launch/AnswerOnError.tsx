import { Component, type ReactNode } from "react"
import { captureException } from "../../../base/telemetry/index.ts"

interface AnswerOnErrorProps {
  readonly children: ReactNode
  /** Ends what waits for an answer that nobody can give any more. */
  readonly onError?: (() => void) | undefined
}

/** Shows nothing when its content fails. */
export class AnswerOnError extends Component<AnswerOnErrorProps> {
  override readonly state = { hasFailed: false }
  static getDerivedStateFromError = () => ({ hasFailed: true })

  override componentDidCatch(error: unknown): void {
    captureException(error, { tags: { source: "external-app-launch" } })
    this.props.onError?.()
  }

  override render(): ReactNode {
    return this.state.hasFailed ? null : this.props.children
  }
}
