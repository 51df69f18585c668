/*
 * Collects an email and password, plus an author name on the sign-up tab, and turns a submit into
 * one call to the cloud host. The email is held by the parent, while tab, name and password live
 * here. Sign-in, sign-up and the password reset all pass through the parent's `run` with a text
 * for failure, and `isBusy` disables the buttons meanwhile. The same two check functions show the
 * errors and block the submit, so what is marked and what is refused agree.
 */
import type { CloudHost } from "@marlevo/core";
import { Button, Field, Tabs, TextInput } from "@marlevo/kit";
import { type FormEvent, useState } from "react";
import { t } from "../../i18n/t";
import { useCloudStore } from "../../state/cloud";
import { Question } from "../Question";
import { done, failed, type Operation } from "./useOperation";

export interface SignInFormProps {
  readonly cloud: CloudHost;
  readonly email: string;
  readonly onEmail: (email: string) => void;
  readonly operation: Operation;
}

/**
 * Used for the check and for the count in its message, so the two can't drift apart.
 */
const MIN_PASSWORD = 6;

export function SignInForm({ cloud, email, onEmail, operation: { isBusy, run } }: SignInFormProps) {
  const [tab, setTab] = useState<"logIn" | "signUp">("logIn");
  const [name, setName] = useState("");
  const [password, setPassword] = useState("");
  // False until the first submit, so a field isn't marked while it is still being filled in.
  // Nothing sets it back, not even a change of tab.
  const [isTried, setTried] = useState(false);
  const [isAsking, setAsking] = useState(false);
  const isNew = tab === "signUp";
  const emailError = isTried && problemOfEmail(email);
  const passwordError = isTried && problemOfPassword(password, isNew);

  function enter(event: FormEvent): void {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    setTried(true);
    // Checked afresh: on a first submit `emailError` and `passwordError` are still false, because
    // `setTried` only shows in the next render.
    if (problemOfEmail(email) || problemOfPassword(password, isNew)) return;
    void run(async () => {
      const status = isNew
        ? await cloud.cloudSignUpEmail(email, password, name)
        : await cloud.cloudSignInEmail(email, password);
      useCloudStore.getState().setStatus(status);
      return done(t(isNew ? "cloud.signedUp" : "cloud.signedIn"));
    }, t("cloud.signInFailed"));
  }

  function askForReset(): void {
    if (email.trim() === "") void run(async () => failed(t("cloud.resetNeedsEmail")), "");
    else setAsking(true);
  }

  function sendReset(): void {
    // Takes the question away before the request starts, so it can't be confirmed twice.
    setAsking(false);
    void run(async () => {
      await cloud.cloudSendPasswordReset(email);
      return done(t("cloud.resetSent"));
    }, t("cloud.resetFailed"));
  }

  return (
    <Tabs
      label={t("cloud.tabs")}
      className="mlv-dialog-tabs"
      tabs={[
        { value: "logIn", text: t("cloud.logIn") },
        { value: "signUp", text: t("cloud.signUp") },
      ]}
      value={tab}
      onChange={setTab}
    >
      <form className="mlv-sign-in" noValidate onSubmit={enter}>
        {isNew && (
          <Field label={t("cloud.authorName")}>
            <TextInput
              own
              autoComplete="name"
              placeholder={t("cloud.authorPlaceholder")}
              value={name}
              onChange={(event) => setName(event.target.value)}
            />
          </Field>
        )}
        <Field label={t("cloud.email")} error={emailError}>
          <TextInput
            type="email"
            autoFocus
            autoComplete="email"
            placeholder={t("cloud.emailPlaceholder")}
            value={email}
            onChange={(event) => onEmail(event.target.value)}
          />
        </Field>
        <Field label={t("cloud.password")} error={passwordError}>
          <TextInput
            type="password"
            autoComplete={isNew ? "new-password" : "current-password"}
            value={password}
            onChange={(event) => setPassword(event.target.value)}
          />
        </Field>
        <div className="mlv-sign-in__actions">
          <Button type="submit" kind="primary" disabled={isBusy}>
            {t(isNew ? "cloud.create" : "cloud.enter")}
          </Button>
          {!isNew && (
            <Button kind="link" disabled={isBusy} onClick={askForReset}>
              {t("cloud.forgotten")}
            </Button>
          )}
        </div>
        {isAsking && (
          <Question
            text={t("cloud.resetQuestion", { email })}
            no={t("cloud.cancel")}
            yes={t("cloud.resetYes")}
            onYes={sendReset}
            onNo={() => setAsking(false)}
          />
        )}
      </form>
    </Tabs>
  );
}

function problemOfEmail(email: string): string | null {
  // Comes first, so that blanks alone count as missing and not as badly written.
  if (email.trim() === "") return t("cloud.emailMissing");
  // A loose check: "ana" fails for want of an @, "ana@faro" passes, and so do spaces around it.
  return /^\S+@\S+$/.test(email.trim()) ? null : t("cloud.emailWrong");
}

/** Older accounts may have a shorter one. */
function problemOfPassword(password: string, isNew: boolean): string | null {
  if (password === "") return t("cloud.passwordMissing");
  // "faro" has 4 characters: enough to log in, too short for a new account, which needs 6.
  return isNew && password.length < MIN_PASSWORD ? t("cloud.passwordShort", { count: MIN_PASSWORD }) : null;
}
