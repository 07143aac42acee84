import { Component, type ReactNode } from "react"
import { captureException } from "../../../base/telemetry/index.ts"

export interface HideOnErrorProps {
  readonly onError?: () => void
  readonly children: ReactNode
}

/** Keeps a fault in a piece of the screen from taking the rest with it. */
export class HideOnError extends Component<HideOnErrorProps, { readonly hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown): void {
    captureException(error)
    this.props.onError?.()
  }

  override render(): ReactNode {
    return this.state.hasFailed ? null : this.props.children
  }
}
