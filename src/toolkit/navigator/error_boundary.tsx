import { Component, type ReactNode } from 'react';
import { ChangeNotifier } from '../../platform/change_notifier';

/** Keeps the error of one view from the others: the view stays empty. React's root reports it. */
export class ErrorBoundary extends Component<{ children: ReactNode }> {
  /** Tells of the error that has left a view empty. */
  static readonly failures = new ChangeNotifier<unknown>();

  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    ErrorBoundary.failures.notify(error);
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
