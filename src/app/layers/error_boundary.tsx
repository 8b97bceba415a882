import { Component, type ComponentType, type ReactNode } from 'react'

export type ErrorView = ComponentType<{ readonly error: Error }>

interface Props {
  readonly errorView: ErrorView
  readonly children: ReactNode
}

/** Shows an error view if rendering fails, so that the error affects only this layer. */
export class ErrorBoundary extends Component<Props, { readonly error?: Error | undefined }> {
  override state: { readonly error?: Error | undefined } = {}

  static getDerivedStateFromError(thrown: unknown) {
    return { error: thrown instanceof Error ? thrown : new Error(String(thrown)) }
  }

  /** The new children may have a value that can be rendered. */
  override componentDidUpdate({ children }: Props) {
    if (this.state.error && children !== this.props.children) this.setState({ error: undefined })
  }

  override render() {
    const { errorView: View, children } = this.props
    return this.state.error ? <View error={this.state.error} /> : children
  }
}
