import { Component, type ReactNode } from "react"
import { captureException } from "../../../base/telemetry/index.ts"
import { ModulePanelError } from "./ModulePanelError.tsx"

interface PanelErrorBoundaryProps {
  readonly children?: ReactNode
}

/** Keeps the fault of one panel in its place, where it can be tried again. */
export class PanelErrorBoundary extends Component<
  PanelErrorBoundaryProps,
  { readonly hasFailed: boolean }
> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown): void {
    captureException(error)
  }

  override render(): ReactNode {
    if (!this.state.hasFailed) return this.props.children
    return <ModulePanelError retry={() => this.setState({ hasFailed: false })} />
  }
}
