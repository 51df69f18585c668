import { Screen, ScreenHead, takeFreeKeyboard, useHeldKeyboard } from "@marlevo/kit";
import { type ReactNode, useEffect, useRef } from "react";
import { t } from "../../i18n/t";
import type { CreativeSection } from "./CreativeScreen";
import "./ToolScreen.css";

interface ToolScreenProps {
  readonly tool: CreativeSection;
  readonly children: ReactNode;
}

/** The page of one tool, under its name and what it is good for. */
export function ToolScreen({ tool, children }: ToolScreenProps) {
  const title = t(`creative.${tool}.title`);
  const screen = useRef<HTMLElement>(null);
  useHeldKeyboard(screen);
  useEffect(() => takeFreeKeyboard(screen.current), []);
  return (
    <Screen ref={screen} aria-label={title} className="mlv-craft">
      <ScreenHead title={title} hint={t(`creative.${tool}.intro`)} />
      {children}
    </Screen>
  );
}

export interface Message {
  /** An alert tells of something that went wrong. */
  readonly kind: "status" | "alert";
  readonly text: string;
}

/** Stands there empty too, since screen readers only tell of changes. */
export function MessageLine({ message }: { readonly message: Message | null }) {
  return (
    <p role={message?.kind ?? "status"} className="mlv-craft__message">
      {message?.text}
    </p>
  );
}
