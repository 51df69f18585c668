/** Where the cloud's services answer, and the maker's key to them. None of it stands in the source. */
export interface FirebaseConfig {
  readonly apiKey: string;
  readonly projectId: string;
  readonly storageBucket: string;
  readonly identityUrl: string;
  readonly tokenUrl: string;
  readonly databaseUrl: string;
  readonly storageUrl: string;
  readonly functionsUrl: string;
  /** The page to which the links in the account's mails lead back. */
  readonly returnUrl: string;
}

type Environment = Readonly<Record<string, string | undefined>>;

/** null unless every setting is there. */
export function readFirebaseConfig(env: Environment): FirebaseConfig | null {
  const entries = Object.entries(VARIABLES).map(([field, name]) => [field, env[name]?.trim()]);
  return entries.every(([, value]) => value) ? Object.fromEntries(entries) : null;
}

const VARIABLES: Readonly<Record<keyof FirebaseConfig, string>> = {
  apiKey: "TINDRA_FIREBASE_API_KEY",
  projectId: "TINDRA_FIREBASE_PROJECT_ID",
  storageBucket: "TINDRA_FIREBASE_STORAGE_BUCKET",
  identityUrl: "TINDRA_FIREBASE_IDENTITY_URL",
  tokenUrl: "TINDRA_FIREBASE_TOKEN_URL",
  databaseUrl: "TINDRA_FIREBASE_DATABASE_URL",
  storageUrl: "TINDRA_FIREBASE_STORAGE_URL",
  functionsUrl: "TINDRA_FIREBASE_FUNCTIONS_URL",
  returnUrl: "TINDRA_FIREBASE_RETURN_URL",
};
