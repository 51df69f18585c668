import type { CloudHost } from "@marlevo/core";
import { Button, Field, Tabs, TextInput } from "@marlevo/kit";
import { type FormEvent, useState } from "react";
import { t } from "../../i18n/t";
import { useCloudStore } from "../../state/cloud";
import { done, failed, type Operation } from "./useOperation";

export interface SignInFormProps {
  readonly cloud: CloudHost;
  readonly email: string;
  readonly onEmail: (email: string) => void;
  readonly operation: Operation;
}

const MIN_PASSWORD = 6;

export function SignInForm({ cloud, email, onEmail, operation: { isBusy, run } }: SignInFormProps) {
  const [tab, setTab] = useState<"logIn" | "signUp">("logIn");
  const [name, setName] = useState("");
  const [password, setPassword] = useState("");
  const isNew = tab === "signUp";

  function enter(event: FormEvent): void {
    event.preventDefault();
    void run(async () => {
      const status = isNew
        ? await cloud.cloudSignUpEmail(email, password, name)
        : await cloud.cloudSignInEmail(email, password);
      useCloudStore.getState().setStatus(status);
      return done(t(isNew ? "cloud.signedUp" : "cloud.signedIn"));
    }, t("cloud.signInFailed"));
  }

  async function sendReset() {
    if (email.trim() === "") return failed(t("cloud.resetNeedsEmail"));
    await cloud.cloudSendPasswordReset(email);
    return done(t("cloud.resetSent"));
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
      <form className="mlv-sign-in" onSubmit={enter}>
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
        <Field label={t("cloud.email")}>
          <TextInput
            type="email"
            required
            autoFocus
            autoComplete="email"
            placeholder={t("cloud.emailPlaceholder")}
            value={email}
            onChange={(event) => onEmail(event.target.value)}
          />
        </Field>
        <Field label={t("cloud.password")}>
          <TextInput
            type="password"
            required
            minLength={MIN_PASSWORD}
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
            <Button kind="link" disabled={isBusy} onClick={() => void run(sendReset, t("cloud.resetFailed"))}>
              {t("cloud.forgotten")}
            </Button>
          )}
        </div>
      </form>
    </Tabs>
  );
}
