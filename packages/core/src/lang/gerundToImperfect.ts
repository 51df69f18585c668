/** «caminando» gives «mientras caminaba». null when the verb's imperfect is not known. */
export function gerundToImperfect(word: string): string | null {
  const gerund = word.toLowerCase();
  const imperfect = IRREGULAR_GERUNDS.get(gerund) ?? regularImperfect(gerund);
  return imperfect && `mientras ${imperfect}`;
}

function regularImperfect(gerund: string): string | null {
  if (gerund.endsWith("yendo")) return null;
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
