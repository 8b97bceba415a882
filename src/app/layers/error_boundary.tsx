import { Component, type ComponentType, type ReactNode } from 'react'

export type ErrorView = ComponentType<{ readonly error: Error }>

interface Props {
  readonly errorView: ErrorView
  readonly children: ReactNode
}

/** A view that fails takes only its own layer with it. */
export class ErrorBoundary extends Component<Props, { readonly error?: Error | undefined }> {
  override state: { readonly error?: Error | undefined } = {}

  static getDerivedStateFromError(thrown: unknown) {
    return { error: thrown instanceof Error ? thrown : new Error(String(thrown)) }
  }

  /** What is drawn anew may have another value by now, one that can be drawn. */
  override componentDidUpdate({ children }: Props) {
    if (this.state.error && children !== this.props.children) this.setState({ error: undefined })
  }

  override render() {
    const { errorView: View, children } = this.props
    return this.state.error ? <View error={this.state.error} /> : children
  }
}
