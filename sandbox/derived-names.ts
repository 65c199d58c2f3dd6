/**
 * Fields that the client works out itself: one of them in an answer would spoil the record there.
 */
export const derivedNames: Record<"game" | "wallet", Record<string, string>> = {
	game: {
		answer: "status points",
		assertion: "sport factor step displayValue pickemCollection positionKey",
		attachment: "image",
		bet: "oddsValue",
		betSlip: "totalOdds",
		book: "rows sortedOdds bookType gameType gameSingature isRange pointsFor value over under home away draw bets singleBetSlips averageOdds totalStake potentialLoss liability isChanged",
		choice: "status",
		dreamTeamPlayer: "name fullName positionKey",
		fantasyPlayer:
			"name fullName status season seasonPrices gameweekPrices maxPlayersPerTeam realTeamMembership match swap positionKey",
		fantasyPlayerCollection:
			"minPlayers maxPlayers maxTotal fieldPlayers outPlayers benchSlots captain viceCaptain status missingPosition exceedingPosition hasEnoughTotal hasEnoughBench hasEnoughField hasEnoughOutPlayers stateData shareToken sport",
		fantasyTeam:
			"displayName rankOrdinal stageRank stageRankOrdinal stageScore remainingPlayersCount factor totalScore seasonScore payoutDiff groupScore playoffScore questionScore",
		gameweek:
			"rank rankOrdinal user displayName fantasyPlayers captain viceCaptain realPlayerMatchStats sport stage rankBefore rankAfter scoreBefore realMatches matches stats activePlayers finishedPlayers remainingPlayers pointsPerPlayer factor totalScore roundScore seasonScore stageScore stageRank stageRankOrdinal currentStageScore roundRankOrdinal penalty seasonCost gameweekCost totalCost budget taxed freeTransfers penalizable",
		gameweekSubstitution: "slot",
		league:
			"short sport factor positions normalized isDuel isCycling isHorses isGolf isSkiing isRacing",
		matchCollection:
			"name sport realMatches gameweekBadge viewableGameweek endedGameweek currentGameweek editableGameweek isWeekly",
		notification: "title body fantasyTeam isCustom redirectUrl",
		odds: "displayValue stats singleBetSlips totalStake potentialLoss averageOdds liability",
		pickemCollection: "assertions players",
		prediction: "pointsByResult pointsByWinner realWinner",
		question: "isRadio choiceValues",
		realMatch:
			"gameType sport isDuel isCycling isHorses isRacing isSkiing isGolf name distance difficulty finishLine periods groupStage playOffStage subScore phases matchType endTime teams homeTeam awayTeam homeTeamGuarded awayTeamGuarded homeGoals awayGoals homeSubScore awaySubScore hasSubScore isUndecided isStarted isLive isEnded isNormal shortTime duration gameLength durationDisplay hasManager descriptor batches label winner opponent statsFor",
		realMatchEvent: "name icon side score statName minuteOrdinal",
		realPlayer: "name fullName briefName allNames isFavourite isPriced",
		realPlayerMatchStat:
			"sport factor points categories count checkMark positionIndex positionKey plusMinus blunder impact lane doubles teamVictory shirtEarned attendance point over economyRate strikeRate isPriced multiplier multiplierDisplay racePoints climbPoints sprintPoints shirtPoints teamVictoryPoints offensivePoints",
		realTeam: "short shirt icon tag outcome group",
		realTeamMembership:
			"name fullName allNames isFavourite seasonPrices gameweekPrices realPlayerMatchStats league sport factor positionIndex positionKey displayForm worth price priceModel match opponent lineup statusFor statusType matchesName",
		savedTeam: "lastUpdate",
		season:
			"name short displayName gameType sport factor normalized isDuel isCycling isGolf isHorses isRacing isSkiing icon thumb currentMatch currentRound currentIsLast rounds upcoming leagueUid priceFactor",
		seasonParticipation: "name league factor",
		seasonPrice: "tax taxedPrice",
		tournamentTicket: "isValidFor",
		tournament:
			"gameweeks realMatches seasons gameweekBadge viewableGameweek currentGameweek editableGameweek startTime endTime registrationTime matchInCollections realPlayerMatchStats sport positions listPositions hasTeams minPlayers maxPlayers maxTotal fieldPlayers priceContext captainBonus hasTransferPenalty currentStage editableStage cost totalCost rakeType rakeFraction rakeDynamic rakeSubtractive prizePool prizePoolDynamic missedGuarantee prizeDistribution satelliteTickets hasPrizes prizeText prizesGrouped placesLeft entriesPerUser isRegistrationOpen isLateEntryOpen isClosed closingTime relevantTime progress isPinned leagueNames isComposite isDummy isForecast isGuessScore userTeams",
		user: "displayName fullName isAdmin isAffiliate isAtLeastTester",
		whiteLabel: "displayName savedTeamsOnly",
		whiteLabelSeason: "league sport",
	},
	wallet: {
		campaign: "commission landingUrl",
		playerActivity: "poolId",
		transactionRequest: "approverId isValid isValidBT isValidVerif",
		user: "isAdmin isAffiliate",
	},
};

/** What the client's records can do: no field may bear such a name. */
export const operations = [
	"load",
	"save",
	"post",
	"destroy",
	"remove",
	"subscribe",
];
