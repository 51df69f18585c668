/*
 * Catches what its children throw while React renders them and shows a message with two ways out,
 * a retry or closing the project. Errors in event handlers and in promises do not come here,
 * because React's error boundaries do not catch them.
 */
import { Button, EmptyText, Links, Screen } from "@marlevo/kit";
import { Component, type ReactNode } from "react";
import { t } from "../i18n/t";
import { useController } from "../state/useProject";

interface ScreenGuardProps {
  readonly children: ReactNode;
}

/** Something in a project that no reader has foreseen costs the author one screen, and never the window with all the rest. */
export class ScreenGuard extends Component<ScreenGuardProps, { readonly hasFailed: boolean }> {
  override readonly state = { hasFailed: false };
  /**
   * React merges this into the state and renders again, now without the children.
   */
  static getDerivedStateFromError = () => ({ hasFailed: true });

  override render(): ReactNode {
    if (!this.state.hasFailed) return this.props.children;
    // The retry mounts the children anew; if they throw again, this screen returns.
    return <FailedScreen onRetry={() => this.setState({ hasFailed: false })} />;
  }
}

/**
 * A component of its own because it needs a hook, which the class cannot call.
 */
function FailedScreen({ onRetry }: { readonly onRetry: () => void }) {
  const { closeProject } = useController();
  return (
    <Screen>
      <EmptyText
        role="alert"
        action={
          <Links>
            <Button onClick={onRetry}>{t("app.showAgain")}</Button>
            <Button onClick={() => void closeProject()}>{t("app.leaveProject")}</Button>
          </Links>
        }
      >
        {t("app.screenFailed")}
      </EmptyText>
    </Screen>
  );
}
