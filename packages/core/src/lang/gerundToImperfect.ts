import { anyOf } from "./functionWords";

/** «caminando» gives «mientras caminaba». null when the verb's imperfect is not known. */
export function gerundToImperfect(word: string): string | null {
  const gerund = word.toLowerCase();
  const imperfect = IRREGULAR_GERUNDS.get(gerund) ?? regularImperfect(gerund);
  return imperfect && `mientras ${imperfect}`;
}

/**
 * Whether a gerund tells what somebody did at the same time, so that «mientras» can take its place: «dijo sonriendo».
 * Mostly it can't: «salió corriendo», «la vio llorando» and «siguió hablando» need theirs.
 */
export function happensMeanwhile(text: string, from: number, to: number): boolean {
  const clause = /[^.!?…;:—–¿¡«»()\uFFFC]*$/.exec(text.slice(0, from).toLowerCase())?.[0] ?? "";
  return (
    GOES_ALONG.has(text.slice(from, to)) &&
    PAST.test(clause) &&
    !PLURAL.test(clause) &&
    !NEEDS_GERUND.test(clause) &&
    !/(?<!\p{L})(?:en|no|como|aun|incluso|tan|[yeo]|que|pero|porque),? $/u.test(clause) &&
    !/^ [yeo] \p{L}+ndo/u.test(text.slice(to))
  );
}

/** One person in the past, as the imperfect will be. */
const PAST =
  /(?:ó|aba|(?<!tod[ao]v|(?<!\p{L})[dt])ía|(?<!\p{L})(?:dijo|hizo|puso|quiso|tuvo|supo|trajo|dio))(?!\p{L})/u;
const PLURAL = /(?:ron|ban|ían|mos)(?!\p{L})/u;

/** Beginnings are enough: where another word has the same one, the author only misses an offer. */
const NEEDS_GERUND = new RegExp(
  `(?<!\\p{L})${anyOf(
    `ir ido iba fue sal[ií] entr[aóé] lleg ven vin vien voy va[sn]? est[aáuoé] s[ie]gu pros[ie]gu contin and[aou] llev qued
    acab termin empez pas[óa] encontr hall v[ie]o ve[ír] oy oí dej ten tuv hab hub hay sorprend descubr imagin record`,
  )}`,
  "u",
);

/** What people do beside something else. Other gerunds mostly tell how, why or with what outcome it was done. */
const GOES_ALONG = new Set(
  `sonriendo riendo llorando sollozando suspirando bostezando temblando tiritando mirando observando contemplando
  escuchando pensando recordando imaginando soñando esperando buscando cantando tarareando silbando hablando charlando
  murmurando susurrando gritando rezando leyendo fumando bebiendo comiendo masticando señalando enseñando mostrando
  sujetando sosteniendo acariciando frotando rascando jugando bailando`.split(/\s+/),
);

function regularImperfect(gerund: string): string | null {
  if (gerund.endsWith("yendo") || gerund === "habiendo") return null;
  if (gerund.endsWith("ando")) return gerund.replace(/ando$/, "aba");
  return gerund.endsWith("iendo") ? gerund.replace(/iendo$/, "ía") : null;
}

const IRREGULAR_GERUNDS = new Map(
  `diciendo decía, pidiendo pedía, sintiendo sentía, durmiendo dormía, leyendo leía, oyendo oía, trayendo traía,
  viniendo venía, siguiendo seguía, sirviendo servía, muriendo moría, pudiendo podía, repitiendo repetía,
  mintiendo mentía, prefiriendo prefería, creyendo creía, cayendo caía, huyendo huía, construyendo construía,
  destruyendo destruía, vistiendo vestía, consiguiendo conseguía, riendo reía, sonriendo sonreía,
  adhiriendo adhería, advirtiendo advertía, arrepintiendo arrepentía, asintiendo asentía, bendiciendo bendecía,
  compitiendo competía, concibiendo concebía, confiriendo confería, consintiendo consentía,
  contradiciendo contradecía, conviniendo convenía, convirtiendo convertía, corrigiendo corregía,
  derritiendo derretía, desmintiendo desmentía, despidiendo despedía, desvistiendo desvestía, digiriendo digería,
  divirtiendo divertía, eligiendo elegía, embistiendo embestía, expidiendo expedía, friendo freía, gimiendo gemía,
  hiriendo hería, hirviendo hervía, impidiendo impedía, infiriendo infería, ingiriendo ingería,
  interfiriendo interfería, interviniendo intervenía, invirtiendo invertía, irguiendo erguía, maldiciendo maldecía,
  midiendo medía, persiguiendo perseguía, pervirtiendo pervertía, prediciendo predecía, presintiendo presentía,
  previendo preveía, previniendo prevenía, prosiguiendo proseguía, proviniendo provenía, refiriendo refería,
  reeligiendo reelegía, requiriendo requería, revistiendo revestía, rigiendo regía, rindiendo rendía,
  siendo era, sobreviniendo sobrevenía, sugiriendo sugería, transfiriendo transfería, viendo veía`
    .split(/,\s+/)
    .map((pair) => pair.split(" ") as [string, string]),
);
