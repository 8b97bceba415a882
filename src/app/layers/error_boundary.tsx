import { Component, type ComponentType, type ReactNode } from 'react'

export type ErrorView = ComponentType<{ readonly error: Error }>

interface Props {
  readonly errorView: ErrorView
  readonly children: ReactNode
}

/** Shows an error view instead of its children if rendering them fails, so that the rest of the app stays usable. */
export class ErrorBoundary extends Component<Props, { readonly error?: Error | undefined }> {
  override state: { readonly error?: Error | undefined } = {}

  static getDerivedStateFromError(thrown: unknown) {
    return { error: thrown instanceof Error ? thrown : new Error(String(thrown)) }
  }

  /** Tries to render again when the children have changed, because the new ones may not fail. */
  override componentDidUpdate({ children }: Props) {
    if (this.state.error && children !== this.props.children) this.setState({ error: undefined })
  }

  override render() {
    const { errorView: View, children } = this.props
    return this.state.error ? <View error={this.state.error} /> : children
  }
}
