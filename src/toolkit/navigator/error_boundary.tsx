import { Component, type ReactNode } from 'react';

/** Keeps the error of one view from the others: the view stays empty. React's root reports it. */
export class ErrorBoundary extends Component<{ children: ReactNode }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
